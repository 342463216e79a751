import { sharesMemory } from "./shared-memory.ts";

/** When a hand last moved something on the page: milliseconds, of which 32 bits are kept. Workers see it at once. */
export type MovingHand = Int32Array;

export const movingHand: MovingHand = new Int32Array(
  sharesMemory ? new SharedArrayBuffer(4) : new ArrayBuffer(4),
);

export function noteMovingHand(): void {
  movingHand[0] = Date.now();
}

/** Milliseconds without a movement after which the hand rests, and after which nobody waits for that any longer */
const stillness = 250;
const patience = 1000;

export function isMoving(hand: MovingHand): boolean {
  const since = (Date.now() - hand[0]!) | 0;
  // Of a hand that never moved it may be below zero.
  return since >= 0 && since < stillness;
}

/**
 * Without a graphics card one thread of the browser draws all that WebGL asks for, and every frame of the page waits for
 * it. Whoever draws much there beside the page calls this before each picture, so that the hand goes first; in large ones
 * before each step, with the milliseconds that are left of its patience, which it answers.
 */
export async function untilHandRests(hand: MovingHand, most = patience): Promise<number> {
  const start = Date.now();
  const left = () => Math.max(0, most - (Date.now() - start));
  while (isMoving(hand) && left()) await new Promise((resolve) => setTimeout(resolve, stillness / 5));
  return left();
}
