const frozen = new WeakSet<object>();

/**
 * Freezes a record with all that it holds, so that a line writing into a shared record fails at once.
 * Does nothing in the shipped build. Typed arrays cannot be frozen and are left alone.
 */
export function freezeDeep<Value>(value: Value): Value {
  if (import.meta.env?.PROD) return value;
  freeze(value);
  return value;
}

function freeze(value: unknown): void {
  if (typeof value !== "object" || value === null || frozen.has(value)) return;
  if (!Array.isArray(value) && Object.getPrototypeOf(value) !== Object.prototype) return;
  frozen.add(value);
  Object.freeze(value);
  for (const member of Object.values(value)) freeze(member);
}
