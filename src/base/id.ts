/**
 * Gives a random UUID; browsers offer this in secure contexts only.
 */
export function newID(): string {
  return crypto.randomUUID();
}
