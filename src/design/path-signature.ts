import type { VectorPath } from "./records/index.ts";

const known = new WeakMap<VectorPath, string>();

/**
 * Tells whether a path is still the one that something was stored for. Designs hold signatures, so what this
 * gives may never change: the length of the path's JSON text and its 32-bit FNV-1a hash.
 */
export function pathSignature(path: VectorPath | null | undefined): string {
  if (!path) return signText("null");
  let signature = known.get(path);
  if (!signature) known.set(path, (signature = signText(JSON.stringify(path))));
  return signature;
}

function signText(text: string): string {
  let hash = 2166136261;
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619);
  }
  return `${text.length}:${hash >>> 0}`;
}
