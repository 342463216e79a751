/**
 * The first letter says what an id names: p project, t track, c clip, l link of clips, n grade node, m media or
 * mask, e effect, k marker, g gallery still.
 */
export type KivoIdPrefix = "p" | "t" | "c" | "l" | "n" | "m" | "e" | "k" | "g";

export function newKivoId(prefix: KivoIdPrefix = "c"): string {
  return prefix + crypto.randomUUID().replaceAll("-", "").slice(0, 12);
}
