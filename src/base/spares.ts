export interface Spares<Thing> {
  take(isRight?: (thing: Thing) => boolean): Thing | undefined;
  /** Nobody may use them any more. */
  give(...things: readonly Thing[]): void;
}

/**
 * Hands on what is costly to make anew, such as canvases: the newest for which there is `room`, and none once nobody has
 * given anything back for `patience` milliseconds, or up to twice as long.
 */
export function createSpares<Thing>(
  room: (kept: readonly Thing[]) => boolean,
  patience = 10_000,
): Spares<Thing> {
  const kept: Thing[] = [];
  let isUsed = false;
  let timer: ReturnType<typeof setInterval> | undefined;

  // A timer for each thing would cost as much as the thing.
  const rest = () => {
    if (!isUsed) {
      kept.length = 0;
      clearInterval(timer);
      timer = undefined;
    }
    isUsed = false;
  };

  return {
    take(isRight = () => true) {
      const place = kept.findLastIndex(isRight);
      return place < 0 ? undefined : kept.splice(place, 1)[0];
    },
    give(...things) {
      for (const thing of things) if (!kept.includes(thing)) kept.push(thing);
      while (!room(kept)) kept.shift();
      isUsed = true;
      timer ??= setInterval(rest, patience);
    },
  };
}
