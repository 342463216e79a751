import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { starterModels } from "../model/catalogs/models.ts";
import { newScene, type SceneDocument, sceneObjectRecord, vec3 } from "../model/records/index.ts";
import { Stage } from "./stage.ts";

const models = starterModels.filter(({ parts }) => parts.length < 24);

/** 300 things in rows, as large as a market square */
function market(): SceneDocument {
  const made = newScene();
  const objects = Array.from({ length: 300 }, (_, index) => {
    const model = models[index % models.length]!;
    const [x, z] = [((index % 20) - 10) * 1.6, (Math.floor(index / 20) - 8) * 1.8];
    return sceneObjectRecord.make({
      name: model.name,
      assetID: model.assetID,
      category: model.category,
      transform: { position: vec3(x, 0, z), rotation: vec3(0, index * 40, 0), scale: vec3(1, 1, 1) },
    });
  });
  return { ...made, objects };
}

let stage: Stage | undefined;
const scene = market();

function ready(): Stage {
  if (!stage) {
    const canvas = new OffscreenCanvas(4, 4);
    stage = new Stage({ canvas, tier: "low", assetURL: () => "", changed: () => {} });
    stage.resize(1030, 744);
    stage.show(scene);
  }
  return stage;
}

/** Drawing is only ordered; reading one pixel waits until it is done. */
function finished(): void {
  const gl = ready().renderer.getContext();
  gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(4));
}

let turn = 0;
function look(): void {
  turn += 0.02;
  const { camera } = ready();
  camera.position.set(Math.sin(turn) * 16, 6, Math.cos(turn) * 16);
  camera.lookAt(0, 0.5, 0);
}

const time = (draw: () => void) =>
  medianTime(() => {
    draw();
    finished();
  }, 9);

const figures: readonly Figure[] = [
  {
    name: "turning the view of 300 things",
    limit: 1,
    measure: () =>
      time(() => {
        look();
        ready().drawQuick(0);
      }),
  },
  {
    name: "a frame over the kept picture of 300 things",
    limit: 1,
    measure: () => time(() => ready().drawMoving(0)),
  },
  {
    name: "refining",
    limit: 1,
    measure: () =>
      time(() => {
        ready().drawQuick(0);
        ready().refine();
      }),
  },
  {
    name: "showing two moved things",
    limit: 4,
    measure() {
      let shown = scene;
      return medianTime(() => {
        const objects = shown.objects.map((object, index) =>
          index === 7 || index === 70
            ? { ...object, transform: { ...object.transform, position: vec3(Math.random(), 0, 1) } }
            : object,
        );
        shown = { ...shown, objects };
        ready().show(shown);
      }, 20);
    },
  },
];
export default figures;
