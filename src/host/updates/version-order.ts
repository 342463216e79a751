/** Whether the first version is newer. Test versions ("1.2.0-beta.3") come before the finished one. */
export function isNewer(one: string | undefined, other: string | undefined): boolean {
  const [main, early] = parts(one);
  const [otherMain, otherEarly] = parts(other);
  const places = Math.max(main.length, otherMain.length);
  for (let place = 0; place < places; place++) {
    const difference = numberOf(main[place]) - numberOf(otherMain[place]);
    if (difference) return difference > 0;
  }
  if (!early || !otherEarly) return !early && Boolean(otherEarly);
  for (let place = 0; ; place++) {
    const [item, otherItem] = [early[place], otherEarly[place]];
    if (item === undefined) return false;
    if (otherItem === undefined) return true;
    if (item === otherItem) continue;
    const isNumber = /^\d+$/.test(item);
    if (isNumber !== /^\d+$/.test(otherItem)) return !isNumber;
    return isNumber ? Number(item) > Number(otherItem) : item > otherItem;
  }
}

function parts(version = "0"): readonly [main: readonly string[], early: readonly string[] | null] {
  const [main, early] = version.split("-");
  return [main.split("."), early === undefined ? null : early.split(".")];
}

const numberOf = (item: string | undefined): number => Number(item) || 0;
