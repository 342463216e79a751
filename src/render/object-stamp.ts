const stamps = new WeakMap<object, number>();
let last = 0;

/**
 * A small number for each record object, the same for as long as it lives and 0 for none. Records never change,
 * so a stamp in a cache key stands for everything that the record holds.
 */
export function objectStamp(record: object | null | undefined): number {
  if (!record) return 0;
  let stamp = stamps.get(record);
  if (stamp === undefined) stamps.set(record, (stamp = ++last));
  return stamp;
}
