/**
 * Lays the patch over the record; a key given without a value removes the field. A patch that changes nothing
 * gives the record itself, so whoever compares by identity sees no change.
 */
export function patchRecord<Fields extends object>(
  record: Fields,
  patch: { readonly [Key in keyof Fields]?: Fields[Key] | undefined },
): Fields {
  const keys = Object.keys(patch) as (keyof Fields)[];
  if (keys.every((key) => Object.is(record[key], patch[key]))) return record;
  const next = { ...record, ...patch };
  if (keys.every((key) => patch[key] !== undefined)) return next;
  return Object.fromEntries(Object.entries(next).filter(([, value]) => value !== undefined)) as Fields;
}
