/*
 * Draws rows of tiny black figures on white, for the poses of people, the presets and each species
 * of pet. A row is rendered twice through shot, once empty and once with its figures, and whatever
 * differs between the two is darkened. Both renderings therefore share one camera, size and
 * environment; any other change between them would show up as part of an outline.
 */
import { characterPresets } from "../../model/catalogs/characters.ts";
import {
  defaultPet,
  newScene,
  newSceneObject,
  petPoseOptions,
  poseOptions,
  type SceneObject,
  speciesOptions,
  vec3,
} from "../../model/records/index.ts";
import { shot } from "./sample-scene.ts";

/** Pixels of a figure */
const side = 64;
/** Vertical, in degrees: from afar, so that all are seen from the same side */
const field = 8;
/** Black outlines of some figures as small as this: by them alone one has to know species and pose. */
function outlines(name: string, figures: readonly SceneObject[], tall: number, turn: number) {
  const made = newScene();
  // Ground, fog, vignette and occlusion are off, because what a figure changes around itself, such
  // as a shadow on the ground, would blur its outline.
  const environment = {
    ...made.environment,
    ...{ showGround: false, vignette: 0, fog: 0, occlusion: false },
  };
  const objects = figures.map((object, index) => {
    // Neighbours stand as far apart as the frame is high, which gives each figure a square cell.
    // Three figures with a tall of 2 stand at -2, 0 and 2.
    const position = vec3((index - (figures.length - 1) / 2) * tall, 0, 0);
    return { ...object, transform: { ...object.transform, position, rotation: vec3(0, turn, 0) } };
  });
  // The distance at which the field of view just spans the height of the frame: about 14.3 metres
  // for a tall of 2.
  const away = tall / 2 / Math.tan((field / 2 / 180) * Math.PI);
  const [width, height] = [figures.length * side, side];
  // Aiming at 0.45 of the height leaves a small margin under the feet: with a tall of 2 the frame
  // runs from -0.1 to 1.9.
  const wish = {
    ...({ eye: [0, tall * 0.45, away], target: [0, tall * 0.45, 0] } as const),
    ...{ field, width, height, quick: true },
  };
  const scene = { ...made, environment, lights: [] };
  return {
    name,
    width,
    height,
    async draw(canvas: HTMLCanvasElement) {
      const paint = canvas.getContext("2d")!;
      const pixels = async (shown: readonly SceneObject[]) => {
        await shot(name, { ...wish, scene: { ...scene, objects: shown } }).draw(canvas);
        return paint.getImageData(0, 0, width, height);
      };
      // Both renderings go to the same canvas, but getImageData returns a copy, so the empty
      // picture outlasts the second one.
      const empty = (await pixels([])).data;
      const picture = await pixels(objects);
      const { data } = picture;
      // What differs from the empty stage is a figure.
      for (let i = 0; i < data.length; i += 4) {
        // Adds up the differences of red, green and blue. From 40 on a pixel turns black, and 20
        // gives a middle grey, which keeps the edges soft. The fill stops before the fourth value,
        // so alpha stays as it is.
        const off = [0, 1, 2].reduce((sum, part) => sum + Math.abs(data[i + part]! - empty[i + part]!), 0);
        data.fill(255 - 255 * Math.min(1, off / 40), i, i + 3);
      }
      paint.putImageData(picture, 0, 0);
    },
  };
}

const hero = { ...characterPresets[0]!, accessories: [] };
const people = poseOptions.map(({ value }) =>
  newSceneObject(value, "bv.character", "character", { character: { ...hero, pose: value } }),
);
const look = characterPresets.map((character) =>
  newSceneObject(character.name, "bv.character", "character", { character }),
);

export default [
  ...[30, 70].map((turn) => outlines(`${people.length} poses, turned by ${turn}°`, people, 2, turn)),
  outlines("people 1", look.slice(0, 8), 2.1, 25),
  outlines("people 2", look.slice(8), 2.1, 25),
  ...speciesOptions.map(({ value, label }) => {
    const poses = petPoseOptions.map(({ value: pose }) => {
      const pet = { ...defaultPet(label, value), pose };
      return newSceneObject(label, "bv.pet", "pet", { pet });
    });
    // The pose does not change the height in the record, so the first one stands for all. Cells
    // are twice that height, to leave room for the length of an animal seen partly from the side.
    const { height } = poses[0]!.pet!;
    return outlines(label, poses, height * 2, 70);
  }),
];
