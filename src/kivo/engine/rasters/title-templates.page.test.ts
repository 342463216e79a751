/*
 * Builds films from the title templates, each in three formats, and from the project starters,
 * then checks that their texts and shapes fit the frame. Each clip is drawn small at its middle,
 * and the corners of its held box are carried into frame coordinates.
 */
import { expect, test } from "vitest";
import { createProject } from "../../model/records/project.ts";
import { PROJECT_TEMPLATES } from "../../model/templates/starters.ts";
import { insertTitle, TITLES } from "../../model/templates/titles.ts";
import { heldBox, layerCorners, layerToFrame } from "../geometry/layer-geometry.ts";
import { DrawnClips } from "./drawn-clips.ts";

const formats = [
  [1920, 1080],
  [1080, 1080],
  [1080, 1920],
] as const;

test.each([
  ...TITLES.filter(({ id }) => id !== "credits").flatMap((title) =>
    formats.map(([width, height]) => {
      const film = createProject("Film", width, height, 30);
      return [`${title.name}, ${width} × ${height}`, insertTitle(film, title, 0).project] as const;
    }),
  ),
  ...PROJECT_TEMPLATES.map((starter) => [starter.name, starter.build()] as const),
])("all of %s is in the frame", async (_, film) => {
  const drawn = new DrawnClips();
  await drawn.load(film);
  for (const clip of film.clips.filter(({ kind }) => kind === "text" || kind === "shape")) {
    const middle = Math.floor(clip.length / 2);
    drawn.get(film, clip, middle, 0.1);
    const held = heldBox(film, clip, drawn.sizeOf(clip.id));
    // Frame coordinates count from the centre, so a width of 1920 allows -960 to 960. Checking
    // corners also covers boxes that are turned.
    for (const [x, y] of layerToFrame(film, clip, clip.start + middle, layerCorners(held))) {
      expect(Math.abs(x), clip.name).toBeLessThanOrEqual(film.width / 2);
      expect(Math.abs(y), clip.name).toBeLessThanOrEqual(film.height / 2);
    }
  }
});
