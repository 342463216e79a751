/** The same list when every entry came back as it was: undo, drawing and panels compare by identity. */
export function mapChanged<Value>(
  values: readonly Value[],
  change: (value: Value, index: number) => Value,
): readonly Value[] {
  let changed: Value[] | undefined;
  for (let index = 0; index < values.length; index++) {
    const next = change(values[index], index);
    if (next !== values[index]) (changed ??= [...values])[index] = next;
  }
  return changed ?? values;
}

/** The same list when every entry fits */
export function filterChanged<Value>(
  values: readonly Value[],
  fits: (value: Value) => boolean,
): readonly Value[] {
  return values.every(fits) ? values : values.filter(fits);
}
