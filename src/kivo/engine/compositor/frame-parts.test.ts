/*
 * Checks that deleting a still between two clips leaves something to show at the frame where it
 * began.
 */
import { expect, test } from "vitest";
import { deleteClips } from "../../model/operations/cutting.ts";
import { sampleFilm } from "../../model/sample-film.ts";
import { partsOfFrame } from "./frame-parts.ts";

test.each([29.97, 23.976])("no frame is black where a still was taken out at %d frames a second", (fps) => {
  const still = 5 * fps;
  // At 29.97 the still lasts 149.85 frames, so the title starts between frames and must land back
  // on `cut`.
  const black = Array.from({ length: 2000 }, (_, index) => index + 1).filter((cut) => {
    const film = sampleFilm(
      [
        ["talk", "V1", 0, cut],
        ["cover", "V1", cut, cut + still, { length: still }],
        ["title", "V1", cut + still, cut + still + 50],
      ],
      fps,
    );
    return !partsOfFrame(deleteClips(film, new Set(["cover"]), true), cut).length;
  });
  expect(black).toEqual([]);
});
