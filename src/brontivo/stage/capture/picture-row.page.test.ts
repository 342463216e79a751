/*
 * Films the same turning view of a chair twice, once undisturbed and once beside a moving hand,
 * and compares the pixels by their checksums.
 */
import { expect, onTestFinished, test } from "vitest";
import { movingHand, noteMovingHand } from "../../../base/moving-hand.ts";
import { newScene, newSceneObject } from "../../model/records/index.ts";
import { createPictureRow } from "./picture-row.ts";
import { aim, createWorkerStage, setUp } from "./studio.ts";

// The sizes lie on both sides of the row's limit of 2.5 million pixels: 160 × 90 is 14,400, while
// 2048 × 1280 is 2,621,440 and is drawn step by step even without a hand.
test.each([
  ["small", { width: 160, height: 90 }],
  ["large", { width: 2048, height: 1280 }],
])("a film's %s pictures are the same whether or not a hand moves beside them", async (_name, size) => {
  const scene = { ...newScene(), objects: [newSceneObject("Chair", "bv.starter.chair", "furniture")] };
  const film = async (isMoving: (index: number) => boolean): Promise<string[]> => {
    const stage = createWorkerStage(new OffscreenCanvas(size.width, size.height), "low", true);
    onTestFinished(() => stage.dispose());
    await setUp(stage, scene, { ...size, tier: "low", time: 0 });
    const row = createPictureRow(stage, {
      ...size,
      count: 6,
      hand: movingHand,
      *keep(index) {
        const orbit = { target: [0, 0.5, 0], yaw: index / 3, pitch: 0.3, distance: 3 } as const;
        aim(stage, { orbit }, size.width / size.height);
        yield* stage.keepViewInSteps();
        return index / 24;
      },
    });
    const pictures: string[] = [];
    for (let index = 0; index < 6; index++) {
      if (isMoving(index)) noteMovingHand();
      const picture = await row.picture(index);
      // The row reuses one buffer, so the sum has to be taken before the next picture is asked
      // for.
      if ("data" in picture) pictures.push(await sumOf(picture.data));
    }
    await row.dispose();
    return pictures;
  };
  const alone = await film(() => false);
  // Six different sums show that the turn is visible. Blank or repeated pictures could otherwise
  // match below and prove nothing.
  expect(new Set(alone).size).toBe(6);
  // The hand starts after the first picture, when the row has already begun the second one ahead.
  expect(await film((index) => index > 0 && index < 4)).toEqual(alone);
});

const sumOf = async (data: Uint8Array | Uint8ClampedArray): Promise<string> =>
  new Uint8Array(await crypto.subtle.digest("SHA-256", data.slice())).join();
