/*
 * Turns pointer and key input on the graph into changes of the project, the selection and the
 * playhead. A press goes to pull, which begins a move of a keyframe, of a handle, or a click or
 * frame on empty ground, and gives back the drag that handles the rest. Changes go through edit to
 * the project's current clip, while the clip in graph stays as it was drawn and serves as the
 * measure. Selected keyframes are known by path and frame, so moving or deleting one must update
 * the selection too.
 */
import type { PointerEvent } from "react";
import { clamp } from "../../../base/maths.ts";
import type { Chord } from "../../../commands/keys/chord.ts";
import type { PlotDrag, PlotPlace, Range } from "../../../kit/index.ts";
import { applyEasingToKeys, keyframeName } from "../../model/evaluation/keyframes.ts";
import { updateClip } from "../../model/operations/changes.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { BezierHandles } from "../../model/records/keyframe.ts";
import type { KivoEditor } from "../editor/context.ts";
import { type Handle, handlesOf, type Keys, moveKey, pullHandle, withKeys } from "./curves.ts";
import { type Property, readPoint } from "./points.ts";

/**
 * Handles as x1, y1, x2, y2. F9 slows both ends of a stretch, Shift+F9 its start, Mod+Shift+F9 its
 * end. A chord that isn't listed gives undefined, which press relies on.
 */
const easyEase: Readonly<Record<Chord, BezierHandles>> = {
  F9: [0.33, 0, 0.67, 1],
  "Shift+F9": [0.42, 0, 1, 1],
  "Mod+Shift+F9": [0, 0, 0.58, 1],
};

/** What the graph shows when the hand comes */
interface Graph {
  readonly clip: KivoClip;
  readonly last: number;
  readonly view: "value" | "speed";
  readonly seen: readonly Property[];
  readonly active: Property | undefined;
  readonly ranges: Readonly<Record<string, Range>>;
  readonly selected: ReadonlySet<string>;
  /** Brings a property's curve to the front */
  choose(path: string): void;
  /** Takes the focus back from a keyframe that is gone */
  focus(): void;
}

/** What hand and keys do to the keyframes in the graph */
export function graphHand(editor: KivoEditor, graph: Graph) {
  const { change, player, state } = editor;
  const { clip, last, view, seen, active, ranges, selected, choose, focus } = graph;

  const select = (names: Iterable<string>) => state.patch({ selectedKeys: new Set(names) });
  const edit = (work: (clip: KivoClip) => KivoClip, name: string, key?: string) =>
    change((project) => updateClip(project, clip.id, work), name, key);
  const editKeys = (path: string, work: (keys: Keys) => Keys, name: string, key?: string) =>
    edit((now) => withKeys(now, path, work), name, key);
  const seek = (frame: number) => player.seek(clip.start + frame);

  const removeKeys = (names: ReadonlySet<string>) => {
    edit(
      (now) =>
        Object.keys(now.keys).reduce(
          (left, path) =>
            withKeys(left, path, (keys) => {
              const kept = keys.filter(({ f }) => !names.has(keyframeName(path, f)));
              // The same array says that nothing changed, and withKeys then keeps the clip as it
              // is; a property that loses its last keyframe drops out.
              return kept.length < keys.length ? kept : keys;
            }),
          now,
        ),
      "Delete keyframes",
    );
    select([]);
    focus();
  };

  /** F9 and its like, Select all, and Delete */
  const press = (chord: Chord): boolean => {
    // An easing chord counts as taken even with nothing selected, but Delete without a selection
    // gives false, so that it can go on to remove the clip.
    const easing = easyEase[chord];
    if (easing) edit((now) => applyEasingToKeys(now, easing, selected), "Easy ease");
    else if (chord === "Mod+A")
      select(seen.flatMap(({ path, keys }) => keys.map(({ f }) => keyframeName(path, f))));
    else if ((chord === "Backspace" || chord === "Delete") && selected.size) removeKeys(selected);
    else return false;
    return true;
  };

  // The index stays right for the whole drag, because moveKey never lets a keyframe pass its
  // neighbours.
  const pullKey = (path: string, index: number, at: PlotPlace, event: PointerEvent): PlotDrag => {
    const key = clip.keys[path]![index]!;
    const name = keyframeName(path, key.f);
    choose(path);
    if (!selected.has(name)) select(event.shiftKey ? [...selected, name] : [name]);
    // Read from the state, since selected is still the set from before the line above.
    const before = state.get().selectedKeys;
    let { f } = key;
    return {
      move(to, now) {
        const across = Math.abs(now.clientX - event.clientX);
        const up = Math.abs(now.clientY - event.clientY);
        // Alt holds the frame; Shift holds the axis on which the pointer has gone less far, and
        // neither when both are equal. Frame and value count from the press, not from the last
        // move, so rounding can't add up.
        const frame = now.altKey || (now.shiftKey && across < up) ? key.f : key.f + to.x - at.x;
        const value = now.shiftKey && across > up ? key.v : key.v + to.y - at.y;
        editKeys(path, (keys) => moveKey(keys, index, frame, value, last), "Move keyframe");
        // Works out the same move on the pressed keyframes, to learn the frame after rounding and
        // limits, which the name needs.
        const moved = moveKey(clip.keys[path]!, index, frame, value, last)[index]!.f;
        if (moved === f) return;
        f = moved;
        // Back at its first frame the old names fit again, so the whole selection returns.
        if (f === key.f) select(before);
        else select([keyframeName(path, f)]);
      },
      back() {
        editor.cancelGesture();
        select(before);
      },
    };
  };

  const pullRing = (path: string, index: number, handle: Handle, at: PlotPlace): PlotDrag => {
    // From where it stands, which may be far outside of what the plot shows
    const from = handlesOf(clip.keys[path]!, index)![handle];
    return {
      move: (to) =>
        editKeys(
          path,
          (keys) => pullHandle(keys, index, handle, from.x + to.x - at.x, from.y + to.y - at.y),
          "Shape curve",
        ),
      back: () => void editor.cancelGesture(),
    };
  };

  /** A click seeks, a frame selects. The speed has no keyframes to see: all of them lie on its middle line. */
  const begin = (at: PlotPlace): PlotDrag => {
    let end = at;
    return {
      move: (to) => {
        end = to;
      },
      frame(points) {
        if (!points) {
          seek(Math.round(clamp(at.x, 0, last)));
          select([]);
        } else if (view === "value") {
          const found = points.map(readPoint).filter(({ handle }) => handle === undefined);
          select(found.map(({ path, index }) => keyframeName(path, clip.keys[path]![index]!.f)));
        } else {
          // The frame must cross the middle of the active curve's range; then the keyframes of all
          // visible curves between its sides count, whichever way it was drawn.
          const middle = active ? (ranges[active.path]![0] + ranges[active.path]![1]) / 2 : 0;
          const isBetween = (value: number, a: number, b: number) =>
            value >= Math.min(a, b) && value <= Math.max(a, b);
          const all = seen.flatMap(({ path, keys }) => keys.map(({ f }) => ({ f, path })));
          const found = isBetween(middle, at.y, end.y)
            ? all.filter(({ f }) => isBetween(f, at.x, end.x))
            : [];
          select(found.map(({ path, f }) => keyframeName(path, f)));
        }
      },
    };
  };

  const nudge = (id: string, x: number, y: number) => {
    const { path, index, handle } = readPoint(id);
    const [low, high] = ranges[path]!;
    // The power of ten at or below a fiftieth of the range: 124 / 50 = 2.48 gives 1, and 1.24 / 50
    // = 0.0248 gives 0.01.
    const step = 10 ** Math.floor(Math.log10((high - low) / 50));
    const keys = clip.keys[path]!;
    if (handle === undefined) {
      const { f, v } = keys[index]!;
      const moved = moveKey(keys, index, f + x, v + y * step, last);
      editKeys(path, () => moved, "Move keyframe", `nudge ${id}`);
      if (selected.has(keyframeName(path, f))) select([keyframeName(path, moved[index]!.f)]);
      return;
    }
    const at = handlesOf(keys, index)![handle];
    // A hundredth of the stretch, the finest that pullHandle keeps: from 20 to 60 it is 0.4
    // frames.
    const length = (keys[index + 1]!.f - keys[index]!.f) / 100;
    const pulled = pullHandle(keys, index, handle, at.x + x * length, at.y + y * step);
    editKeys(path, () => pulled, "Shape curve", `nudge ${id}`);
  };

  return {
    press,
    nudge,
    pull(point: string | undefined, at: PlotPlace, event: PointerEvent): PlotDrag {
      if (point === undefined) return begin(at);
      const { path, index, handle } = readPoint(point);
      return handle === undefined ? pullKey(path, index, at, event) : pullRing(path, index, handle, at);
    },
    /** To a keyframe, with a double click */
    seekTo(point: string | undefined): void {
      const { path, index, handle } = readPoint(point ?? "");
      if (point !== undefined && handle === undefined) seek(clip.keys[path]![index]!.f);
    },
    /** The selected keyframes, or this one where none is */
    remove(point: string): void {
      const { path, index, handle } = readPoint(point);
      // A selection goes as a whole, even if this keyframe isn't part of it; on a handle nothing
      // happens.
      if (handle === undefined)
        removeKeys(selected.size ? selected : new Set([keyframeName(path, clip.keys[path]![index]!.f)]));
    },
  };
}
