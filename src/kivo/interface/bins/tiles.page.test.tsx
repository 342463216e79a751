/*
 * Checks with real clicks that a tile adds its thing once per intent, however fast it is pressed.
 */
import { expect, test, vi } from "vitest";
import { hand } from "../../../../tests/page/hand.ts";
import { show } from "../../../../tests/page/show.tsx";
import { Tile } from "./tiles.tsx";

test("a double-click adds a title once, two clicks add two", async () => {
  const add = vi.fn();
  const place = show(
    <Tile name="Big title" title="" onClick={add}>
      T
    </Tile>,
  );
  const tile = place.querySelector("button")!;
  await hand.doubleClick(tile);
  // The second press arrives with a click count of 2, which the tile ignores.
  expect(add).toHaveBeenCalledTimes(1);
  await hand.click(tile);
  expect(add).toHaveBeenCalledTimes(2);
});
