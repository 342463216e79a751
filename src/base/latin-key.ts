interface KeyPress extends Pick<KeyboardEvent, "key" | "code"> {
  readonly shiftKey?: boolean;
}

const brackets: Readonly<Record<string, string>> = { BracketLeft: "[", BracketRight: "]" };

/**
 * A key's name in small letters, for shortcuts. Keyboards of other scripts have the Latin letters in the same places, and
 * on a Turkish one "ı" is where I is. French and Czech ones give digits only with Shift; brackets share their keys.
 */
export function latinKey({ key, code, shiftKey }: KeyPress): string {
  const printed = /^\P{ASCII}$/u.test(key) && (/^Key([A-Z])$/.exec(code)?.[1] ?? brackets[code]);
  const digit = !shiftKey && !/[[\]]/.test(key) && /^Digit(\d)$/.exec(code)?.[1];
  return (printed || digit || key).toLowerCase();
}
