import { clamp } from "../../../../base/maths.ts";
import { altKey } from "../../../../base/platform.ts";
import { encodeHeightField } from "../../../model/height-field-blob.ts";
import { type Brush, beginStroke } from "../../../model/land/sculpt.ts";
import { AffineFrame } from "../../../model/mesh/frame.ts";
import { type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import { findSceneItem, updateSceneObject } from "../../../model/operations/items.ts";
import type { SceneObject } from "../../../model/records/index.ts";
import type { SceneViewport } from "../../../stage/viewport.ts";
import { comeUp, followLand, footingOn, onNewLand } from "../adding/onto-land.ts";
import type { EditorContext } from "../context.ts";
import { type Drag, type Mark, pathThrough } from "../stage/marks/mark.ts";
import type { StageTool } from "./stage-tool.ts";

/** Metres */
const radii = [0.5, 40] as const;
const corners = 56;

/** The hand raises and lowers the land. Its record only changes when it lets go. */
export function sculptTool(editor: EditorContext, viewport: SceneViewport, tool: string): StageTool {
  const [, id = "", brush] = tool.split(":") as [string, string?, Brush?];
  /** In the landscape's own metres */
  let under: Vector | undefined;

  const found = (): SceneObject | undefined => {
    const object = findSceneItem(editor.history.doc, { kind: "object", id });
    return object && "terrain" in object ? object : undefined;
  };
  const pointAt = ({ clientX, clientY }: MouseEvent): Vector | undefined => {
    const object = found();
    const met = viewport.land(id)?.meet(viewport.ray(clientX, clientY));
    return object && met && AffineFrame.of(object.transform).inverse()?.point(met.point);
  };
  const resize = (factor: number): void =>
    editor.state.patch({
      brushRadius: clamp(editor.state.get().brushRadius * factor, radii[0], radii[1]),
    });

  function stroke(event: PointerEvent): Drag | undefined {
    const land = viewport.land(id);
    const terrain = found()?.terrain;
    const start = pointAt(event);
    if (!land?.field || !terrain || !start || !brush) return undefined;
    const { field } = land;
    land.hold();
    const footing = footingOn(editor);
    const { layer, dab } = beginStroke(field, terrain);
    const level = field.height(start.x, start.z) ?? 0;
    const strength = Math.max(0.05, 0.02 * terrain.height + 0.1);
    const follow = (now: PointerEvent): void => {
      under = pointAt(now);
      if (!under) return;
      const touched = dab({
        brush,
        x: under.x,
        z: under.z,
        radius: editor.state.get().brushRadius,
        strength: now.altKey ? -strength : strength,
        level,
        seed: terrain.seed,
      });
      if (touched) land.reshape(touched);
    };
    follow(event);
    return {
      move(now) {
        follow(now);
        // People and houses ride on the land.
        editor.change((scene) => onNewLand(editor, scene, footing), "Sculpt");
      },
      end() {
        const sculpt = encodeHeightField(layer);
        editor.change((scene) => {
          const sculpted = updateSceneObject(scene, id, (object) =>
            object.terrain ? { ...object, terrain: { ...object.terrain, sculpt } } : object,
          );
          return onNewLand(editor, sculpted, footing);
        }, "Sculpt");
        land.release();
        comeUp(viewport);
      },
      cancel() {
        land.restore();
        land.release();
        void followLand(editor, footing);
      },
    };
  }

  return {
    get hint() {
      const radius = editor.state.get().brushRadius.toFixed(1);
      return `Sculpting (${brush}) · brush ${radius} m · [ ] size · ${altKey} inverts · Esc to finish`;
    },
    marks: () =>
      [ringMark(viewport, found(), under, editor.state.get().brushRadius)].filter(
        (mark) => mark !== undefined,
      ),
    hover(_spot, event) {
      const before = under;
      under = pointAt(event);
      return Boolean(before ?? under);
    },
    stroke,
    wheel(isUp) {
      resize(isUp ? 1.1 : 0.9);
    },
    key(chord) {
      if (chord !== "[" && chord !== "]") return false;
      resize(chord === "[" ? 0.8 : 1.25);
      return true;
    },
  };
}

/** How far the brush reaches, along the ground */
function ringMark(
  viewport: SceneViewport,
  object: SceneObject | undefined,
  under: Vector | undefined,
  radius: number,
): Mark | undefined {
  const field = object && viewport.land(object.id)?.field;
  if (!field || !under) return undefined;
  const frame = AffineFrame.of(object.transform);
  const spots = Array.from({ length: corners }, (_, corner) => {
    const turn = (2 * Math.PI * corner) / corners;
    const [x, z] = [under.x + radius * Math.cos(turn), under.z + radius * Math.sin(turn)];
    return viewport.project(
      frame.point(vec3(x, field.sample(x / field.size + 0.5, z / field.size + 0.5), z)),
    );
  }).filter((spot) => spot !== null);
  return { draw: (pen) => pen.line(pathThrough(spots, true), "hold", 1.5) };
}
