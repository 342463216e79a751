import { idle } from "../../../../base/idle.ts";
import { libraryFileURL } from "../../../../bridge/scene-files.ts";
import { starterEffects } from "../../../model/catalogs/effects.ts";
import { newScene, placedEffectRecord, type SceneDocument } from "../../../model/records/index.ts";
import { buildStarterSet } from "../../../model/sets/starter-sets.ts";
import { defaultOrbit } from "../../../stage/orbit.ts";
import { SceneViewport, type ViewportEvents } from "../../../stage/viewport.ts";
import { preferredTier } from "../../quality.ts";

/** A stage with the page's element that it fills. Who has it hears its events. */
export interface ReadyStage {
  readonly host: HTMLElement;
  readonly viewport: SceneViewport;
  events: ViewportEvents;
}

/** Between two scenes it is kept: to make it, and all its materials, takes as long as opening a scene may. */
let spare: ReadyStage | null = null;

function makeStage(): ReadyStage {
  const host = document.createElement("div");
  host.className = "bv-viewport";
  const hears: { events: ViewportEvents } = { events: {} };
  const viewport = new SceneViewport(
    host,
    {
      drawn: () => hears.events.drawn?.(),
      step: (seconds) => hears.events.step?.(seconds) ?? false,
      frameStats: (...stats) => hears.events.frameStats?.(...stats),
      available: (is) => hears.events.available?.(is),
    },
    preferredTier(),
    (fileName) => libraryFileURL(`Assets/${fileName}`),
  );
  return Object.assign(hears, { host, viewport });
}

/** Puts a stage into a place of the page. Throws where the computer has no 3D. */
export function takeReadyStage(place: HTMLElement, events: ViewportEvents): ReadyStage {
  const stage = spare ?? makeStage();
  spare = null;
  stage.events = events;
  stage.viewport.setTier(preferredTier());
  place.prepend(stage.host);
  return stage;
}

export function giveBackStage(stage: ReadyStage): void {
  stage.events = {};
  stage.host.remove();
  stage.viewport.playing = false;
  stage.viewport.lookThrough(null);
  stage.viewport.showGrid(false);
  stage.viewport.setOrbit(defaultOrbit);
  stage.viewport.show(newScene());
  if (spare) stage.viewport.dispose();
  else spare = stage;
}

export function dropSpareStage(): void {
  if (!spare) return;
  spare.viewport.dispose();
  spare.host.remove();
  spare = null;
  freeLostMemory();
}

/** The browser frees what a lost context had only when it draws in the next one. */
function freeLostMemory(): void {
  const gl = new OffscreenCanvas(1, 1).getContext("webgl2");
  gl?.clear(gl.COLOR_BUFFER_BIT);
  gl?.finish();
  gl?.getExtension("WEBGL_lose_context")?.loseContext();
}

/**
 * Makes a stage while somebody looks for a scene, and draws one thing after another on it, a few pixels large: each
 * brings a material or two.
 */
export async function warmStage(place: HTMLElement): Promise<void> {
  if (spare) return;
  try {
    spare = makeStage();
  } catch {
    // The editor says why there is no 3D.
    return;
  }
  const warming = spare;
  place.append(warming.host);
  for (const scene of trials()) {
    await idle();
    if (spare !== warming) return;
    warming.viewport.show(scene);
    await new Promise(requestAnimationFrame);
  }
}

function* trials(): Generator<SceneDocument> {
  const empty = newScene();
  yield empty;
  const { objects, lights, environment } = buildStarterSet("tavern");
  for (let count = 4; count < objects.length; count += 6)
    yield { ...empty, environment, objects: objects.slice(0, count) };
  const effects = ["flame", "smoke"].flatMap((kind) => {
    const effect = starterEffects.find((each) => each.kind === kind);
    return effect ? placedEffectRecord.make({ effect }) : [];
  });
  yield { ...empty, environment, objects, lights };
  yield { ...empty, environment, objects, lights, effects };
}
