import { type EffectParam, numberParam } from "./parameters.ts";

export type TransitionGroup =
  "Dissolve" | "Wipe" | "Slide" | "Zoom & spin" | "Light & glitch" | "Shape" | "3D";

/** What a transition is called. How it mixes two pictures stands with the engine, by the same id. */
export interface TransitionDef {
  readonly id: string;
  readonly name: string;
  readonly group: TransitionGroup;
}

const transition = (id: string, name: string, group: TransitionGroup): TransitionDef => ({ id, name, group });

/** In the order of the transitions bin, which shows the groups as they first appear here. */
export const TRANSITIONS: readonly TransitionDef[] = [
  transition("cross", "Cross dissolve", "Dissolve"),
  transition("additive", "Additive dissolve", "Dissolve"),
  transition("dipblack", "Dip to black", "Dissolve"),
  transition("dipwhite", "Dip to white", "Dissolve"),
  transition("wipe", "Wipe", "Wipe"),
  transition("push", "Push", "Slide"),
  transition("cover", "Slide over", "Slide"),
  transition("split", "Split", "Slide"),
  transition("whip", "Whip pan", "Slide"),
  transition("filmroll", "Film roll", "Slide"),
  transition("zoomin", "Zoom through", "Zoom & spin"),
  transition("zoomout", "Zoom out", "Zoom & spin"),
  transition("spin", "Spin", "Zoom & spin"),
  transition("swirl", "Swirl", "Zoom & spin"),
  transition("flash", "Flash", "Light & glitch"),
  transition("burn", "Film burn", "Light & glitch"),
  transition("leak", "Light leak", "Light & glitch"),
  transition("glitch", "Glitch", "Light & glitch"),
  transition("chromawarp", "RGB whoosh", "Light & glitch"),
  transition("pixelate", "Pixelate", "Light & glitch"),
  transition("luma", "Luma fade", "Dissolve"),
  transition("ink", "Ink bleed", "Dissolve"),
  transition("blurdissolve", "Blur dissolve", "Dissolve"),
  transition("iris", "Iris", "Shape"),
  transition("clock", "Clock wipe", "Shape"),
  transition("heart", "Heart", "Shape"),
  transition("diamond", "Diamond", "Shape"),
  transition("barndoor", "Barn doors", "Shape"),
  transition("radial", "Radial wipe", "Shape"),
  transition("tiles", "Tiles", "Shape"),
  transition("cube", "Cube turn", "3D"),
  transition("doorway", "Doorway", "3D"),
  transition("flip", "Card flip", "3D"),
];

const direction = numberParam("angle", "Direction", -180, 180, 0);

/** The few that can be set further */
export const transitionParams: { readonly [transition: string]: readonly EffectParam[] } = {
  wipe: [direction, numberParam("soft", "Softness", 0, 0.5, 0.08)],
  push: [direction],
  cover: [direction],
  spin: [numberParam("reverse", "Anticlockwise", 0, 1, 0, 1)],
};

const byId = new Map(TRANSITIONS.map((definition) => [definition.id, definition]));

/** A plain dissolve for a transition that this version doesn't know. */
export const transitionById = (id: string): TransitionDef => byId.get(id) ?? TRANSITIONS[0]!;
