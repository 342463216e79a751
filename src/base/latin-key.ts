/**
 * A key's name in small letters, for shortcuts. Keyboards of other scripts have the Latin letters in the same places, and
 * on a Turkish one "ı" is where I is.
 */
export function latinKey({ key, code }: Pick<KeyboardEvent, "key" | "code">): string {
  const letter = /^\P{ASCII}$/u.test(key) && /^Key([A-Z])$/.exec(code)?.[1];
  return (letter || key).toLowerCase();
}
