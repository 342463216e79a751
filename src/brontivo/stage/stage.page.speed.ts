import { type Figure, medianTime } from "../../../tests/bench/figure.ts";
import { movingHand } from "../../base/moving-hand.ts";
import { writeFilm } from "../../media/film/write-film.ts";
import { characterPresets } from "../model/catalogs/characters.ts";
import { starterModels } from "../model/catalogs/models.ts";
import type { QualityName } from "../model/quality.ts";
import {
  newScene,
  newSceneObject,
  pathRecord,
  type SceneDocument,
  type SceneObject,
  sceneObjectRecord,
  vec3,
} from "../model/records/index.ts";
import { createPictureRow } from "./capture/picture-row.ts";
import { aim, createWorkerStage, setUp } from "./capture/studio.ts";
import { qualityForStep, qualityTiers } from "./quality/tiers.ts";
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

const scene = market();
const stages = new Map<QualityName, Stage>();

function stageOf(tier: QualityName): Stage {
  let stage = stages.get(tier);
  if (!stage) {
    stage = new Stage({ canvas: new OffscreenCanvas(4, 4), tier, assetURL: () => "", changed: () => {} });
    stage.setQuality(qualityForStep(qualityTiers[tier], 0, 1));
    stage.resize(1030, 744);
    stage.show(scene);
    stages.set(tier, stage);
  }
  return stage;
}

let turn = 0;

/** The quickest of several runs, which says most on a busy machine; reading a pixel waits until all is drawn. */
function quickest(tier: QualityName, draw: (stage: Stage) => void): number {
  const stage = stageOf(tier);
  const gl = stage.renderer.getContext();
  const pixel = new Uint8Array(4);
  let least = Number.POSITIVE_INFINITY;
  for (let run = 0; run < 12; run++) {
    turn += 0.02;
    stage.camera.position.set(Math.sin(turn) * 16, 6, Math.cos(turn) * 16);
    stage.camera.lookAt(0, 0.5, 0);
    const start = performance.now();
    draw(stage);
    gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
    if (run > 1) least = Math.min(least, performance.now() - start);
  }
  return least;
}

/** Full detail, all pixels and all passes in each frame, as "High" draws it */
const plainWay = () => quickest("high", (stage) => stage.drawQuick(0));

/** The first things of the market, with 300 shapes between them */
function fewThings(): readonly SceneObject[] {
  let shapes = 0;
  return scene.objects.filter((_, index) => {
    shapes += models[index % models.length]!.parts.length;
    return shapes <= 300;
  });
}

/** A picture of a film in which somebody walks past these things, drawn and encoded: the mean of three seconds */
async function filmPicture(things: readonly SceneObject[], cameraMoves = false): Promise<number> {
  const hero = newSceneObject("Hero", "bv.character", "character", { character: characterPresets[0]! });
  const points = [vec3(-8, 0, 12), vec3(8, 0, 12)];
  const walk = pathRecord.make({ subjectID: hero.id, points, travelDuration: 10 });
  const film = { ...scene, objects: [...things, hero], paths: [walk] };
  const size = { width: 1920, height: 1080 };
  const stage = createWorkerStage(new OffscreenCanvas(size.width, size.height), "low", true);
  await setUp(stage, film, { ...size, tier: "low", time: 0 });
  // All shapes are made in the first second.
  const [ahead, count] = [24, 96];
  const row = createPictureRow(stage, {
    ...size,
    count,
    hand: movingHand,
    *keep(index) {
      const yaw = cameraMoves ? (index % ahead) / 100 : 0;
      aim(stage, { orbit: { target: [0, 1, 8], yaw, pitch: 0.3, distance: 12 } }, size.width / size.height);
      stage.show(stage.evaluate(film, index / 24));
      yield* stage.keepViewInSteps();
      return index / 24;
    },
  });
  let start = 0;
  const picture = (index: number) => {
    if (index === ahead) start = performance.now();
    return row.picture(index);
  };
  await writeFilm({ ...size, codec: "h264", fps: 24, mbps: 12, count, picture }, async () => {});
  const time = (performance.now() - start) / (count - ahead);
  await row.dispose();
  stage.dispose();
  return time;
}

const figures: readonly Figure[] = [
  {
    name: "Scene: the next picture of a film at 1080p, among 300 things",
    limit: 58,
    measure: () => filmPicture(scene.objects),
  },
  {
    name: "Scene: the next picture among 300 shapes while the camera moves",
    limit: 58,
    measure: () => filmPicture(fewThings(), true),
  },
  {
    name: "Scene: turning the view of 300 things, by a third of the plain way",
    limit: () => plainWay() / 3,
    measure: () => quickest("low", (stage) => stage.drawQuick(0, 0.6)),
  },
  {
    name: "Scene: a frame over the kept picture, by a quarter of the plain way",
    limit: () => plainWay() / 4,
    measure: () => quickest("low", (stage) => stage.drawMoving(0)),
  },
  {
    name: "Scene: showing a time at which two things have moved",
    limit: 4,
    measure() {
      let shown = scene;
      let step = 0;
      return medianTime(() => {
        step++;
        const objects = shown.objects.map((object, index) =>
          index === 7 || index === 70
            ? { ...object, transform: { ...object.transform, position: vec3(step / 10, 0, 1) } }
            : object,
        );
        shown = { ...shown, objects };
        stageOf("low").show(shown);
      }, 20);
    },
  },
];
export default figures;
