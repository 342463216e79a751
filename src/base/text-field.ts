const otherInputs = ["button", "checkbox", "color", "radio", "range", "reset", "submit"];

/** Does it take typed text? Such an element keeps the keys that edit text. */
export function isTextField(target: unknown): boolean {
  if (!(target instanceof HTMLElement)) return false;
  if (target.isContentEditable || target instanceof HTMLTextAreaElement) return true;
  return target instanceof HTMLInputElement && !otherInputs.includes(target.type);
}
