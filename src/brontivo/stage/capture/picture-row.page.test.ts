import { expect, onTestFinished, test } from "vitest";
import { newScene, newSceneObject } from "../../model/records/index.ts";
import { createPictureRow } from "./picture-row.ts";
import { aim, createWorkerStage, setUp } from "./studio.ts";

test("a film's pictures are the same whether or not a hand moves beside them", async () => {
  const size = { width: 160, height: 90 };
  const scene = { ...newScene(), objects: [newSceneObject("Chair", "bv.starter.chair", "furniture")] };
  const film = async (isMoving: (index: number) => boolean): Promise<string[]> => {
    const stage = createWorkerStage(new OffscreenCanvas(size.width, size.height), "low", true);
    onTestFinished(() => stage.dispose());
    await setUp(stage, scene, { ...size, tier: "low", time: 0 });
    const row = createPictureRow(stage, {
      ...size,
      count: 6,
      *keep(index) {
        aim(stage, { orbit: { target: [0, 0.5, 0], yaw: index / 3, pitch: 0.3, distance: 3 } }, 16 / 9);
        yield* stage.keepViewInSteps();
        return index / 24;
      },
    });
    const pictures: string[] = [];
    for (let index = 0; index < 6; index++) {
      const picture = await row.picture(index, isMoving(index));
      if ("data" in picture) pictures.push(picture.data.join());
    }
    row.dispose();
    return pictures;
  };
  const alone = await film(() => false);
  expect(new Set(alone).size).toBe(6);
  expect((await film((index) => index > 0 && index < 4)).map((each, at) => each === alone[at])).toEqual(
    alone.map(() => true),
  );
});
