import { errorText } from "../../../../base/error-text.ts";
import { createStore, type ReadableStore, type Store } from "../../../../base/store.ts";
import { lengthOf, sub } from "../../../model/mesh/vectors.ts";
import type { SceneDocument, SceneObject, SelectionRef } from "../../../model/records/index.ts";
import { type OrbitState, type ViewName, viewOrbit } from "../../../stage/orbit.ts";
import type { Hit } from "../../../stage/picking/hits.ts";
import { graphics, preferredTier, qualityPreference } from "../../quality.ts";
import { holdLand } from "../adding/onto-land.ts";
import type { EditorContext } from "../context.ts";
import { isSelected } from "../create-editor.ts";
import { viewKey } from "../saving.ts";
import { makeTool } from "../tools/make-tool.ts";
import { type Mark, Pen, type Spot } from "./marks/mark.ts";
import { placedItem, seenTransform, slideSelection } from "./moving.ts";
import { giveBackStage, type ReadyStage, takeReadyStage } from "./ready-stage.ts";
import { takeStage } from "./stage-hand.ts";
import { stageMarks } from "./stage-marks.ts";

export interface StageMenu extends Spot {
  readonly ref: SelectionRef | undefined;
}

export interface StageLink {
  /** What the mark under the pointer does */
  readonly tip: ReadableStore<(Spot & { readonly text: string }) | null>;
  readonly menu: Store<StageMenu | null>;
  /** The view that one looks from, when it is one of the named ones */
  readonly view: ReadableStore<ViewName>;
  /** The graphics card was taken away for a while. */
  readonly lost: ReadableStore<boolean>;
  dispose(): void;
}

/** Throws with a sentence where the computer has no 3D. */
export function linkStage(editor: EditorContext, host: HTMLElement, overlay: HTMLCanvasElement): StageLink {
  const { history, playhead, state } = editor;
  const { software, renderer } = graphics();
  if (software && !renderer)
    throw new Error(
      "This computer's graphics can't run 3D right now (WebGL is unavailable). Try updating the graphics driver, or turn on “Use the graphics card (GPU)” in Settings.",
    );
  const view = createStore<ViewName>("persp");
  const lost = createStore(false);
  const tip = createStore<(Spot & { readonly text: string }) | null>(null);
  const menu = createStore<StageMenu | null>(null);
  let marks: Mark[] = [];
  let lit: Mark | undefined;
  let pointer: Spot | null = null;
  let picture = history.doc;

  const stage = openStage();
  const { viewport } = stage;
  const pen = new Pen(overlay);

  function openStage(): ReadyStage {
    try {
      return takeReadyStage(host, {
        drawn: drawMarks,
        available: (is) => lost.set(!is),
        step: (seconds) => hand?.fly(seconds) ?? false,
        frameStats: (framesPerSecond, shownTier, step) =>
          editor.stats.set({ framesPerSecond: Math.round(framesPerSecond), tier: shownTier, step }),
      });
    } catch (error) {
      throw new Error(`3D couldn't start on this computer: ${errorText(error, "no reason was given")}`);
    }
  }

  function drawMarks(): void {
    if (state.get().looking && !viewport.lookingThrough) state.patch({ looking: undefined });
    view.set(namedView(viewport.orbit));
    marks = stageMarks(editor, viewport, picture);
    lit = pointer ? markAt(pointer) : undefined;
    if (!lit?.tip) tip.set(null);
    paint();
  }

  function paint(): void {
    pen.clear(host.clientWidth, host.clientHeight, devicePixelRatio);
    for (const mark of marks) mark.draw(pen, mark === lit);
  }

  function markAt(spot: Spot): Mark | undefined {
    let best: { readonly mark: Mark; readonly distance: number } | undefined;
    // What has a handle wins over what is only selected by a click.
    for (const mark of marks.toReversed()) {
      const distance = mark.reach?.(spot);
      if (distance === undefined) continue;
      const weighed = distance + (mark.press ? 0 : 20);
      if (!best || weighed < best.distance) best = { mark, distance: weighed };
    }
    return best?.mark;
  }

  const refAt = (event: MouseEvent, mark: Mark | undefined): SelectionRef | undefined => {
    if (mark?.ref && mark.ref.kind !== "effect") return mark.ref;
    // What stands on the ground wins over the ground; locked things let the pointer through.
    const open = viewport.hits(event).filter(({ object }) => !object.locked);
    const [first, second] = open;
    if (mark?.ref && !isBehind(mark.ref, first)) return mark.ref;
    const isGround = first && (first.object.terrain || first.object.water);
    const hit = isGround && second && second.distance <= first.distance + 0.01 ? second : first;
    return hit && { kind: "object", id: hit.object.id };
  };

  /** Magic behind a wall can't be taken through it. */
  const isBehind = (ref: SelectionRef, hit: Hit | undefined): boolean => {
    const effect = picture.effects.find(({ id }) => id === ref.id);
    if (!effect || !hit) return false;
    const { position } = seenTransform(viewport, ref, effect);
    return hit.distance < lengthOf(sub(position, viewport.eye)) - 0.3;
  };

  const held = holdLand(editor);
  /** Brushes see to what stands on their land themselves. */
  const movesLand = (): boolean =>
    !editor.tool.get() &&
    history.doc.objects.some(
      ({ id, terrain }) => terrain && isSelected(state.get().selection, { kind: "object", id }),
    );

  const hand = takeStage(viewport, {
    markAt,
    hover(spot, event) {
      if (editor.tool.get()?.hover?.(spot, event)) drawMarks();
    },
    light(mark, spot) {
      pointer = mark ? spot : null;
      if (mark !== lit) {
        lit = mark;
        paint();
      }
      host.style.cursor = mark?.press ? "grab" : mark ? "pointer" : "";
      const text = mark?.tip;
      if (tip.get()?.text !== text) tip.set(text ? { ...spot, text } : null);
    },
    stroke(event) {
      const drag = editor.tool.get()?.stroke?.(event);
      if (!drag) return undefined;
      const move = (now: PointerEvent): void => {
        drag.move(now);
        drawMarks();
      };
      return { ...drag, move };
    },
    wheel(isUp) {
      const own = editor.tool.get();
      own?.wheel?.(isUp);
      return Boolean(own?.wheel);
    },
    grab(event) {
      const own = editor.tool.get();
      if (own) return own.press?.(event);
      // What moves by itself can't be held.
      state.patch({ playing: false });
      const ref = refAt(event, undefined);
      const { selection } = state.get();
      if (!ref || !isSelected(selection, ref) || !placedItem(picture, ref)) return undefined;
      // What was selected last leads the others, unless it is locked, has no place, or Undo has taken it away.
      if (placedItem(picture, selection.at(-1))?.locked !== false)
        editor.select([...selection.filter(({ id }) => id !== ref.id), ref]);
      return slideSelection(editor, viewport, picture, event);
    },
    click(event, mark) {
      menu.set(null);
      const own = editor.tool.get();
      if (own?.click) {
        own.click(event);
        return drawMarks();
      }
      if (mark?.press) return;
      const ref = refAt(event, mark);
      const isMore = event.shiftKey || event.ctrlKey || event.metaKey;
      const { selection } = state.get();
      if (!ref) return isMore ? undefined : editor.select([]);
      if (!isMore) return editor.select([ref]);
      const others = selection.filter(({ kind, id }) => kind !== ref.kind || id !== ref.id);
      editor.select(others.length < selection.length ? others : [...selection, ref]);
    },
    openMenu(event, mark) {
      const ref = refAt(event, mark);
      if (ref && !isSelected(state.get().selection, ref)) editor.select([ref]);
      menu.set({ x: event.clientX, y: event.clientY, ref });
    },
    doubleClick(event) {
      // Two points of a path, or two dabs of a brush, may follow each other quickly.
      const own = editor.tool.get();
      if (own?.click || own?.stroke) return;
      const ref = refAt(event, markAt(spotIn(host, event)));
      if (!ref) return;
      editor.select([ref]);
      viewport.frame([ref.id]);
    },
    begin: () => (movesLand() ? held.gesture : editor.gesture).onStart(),
    end: () => (held.isHeld() ? held.gesture : editor.gesture).onEnd(),
    cancel: () => (held.isHeld() ? held.cancel() : editor.cancelGesture()),
  });

  let land: readonly SceneObject[] = [];
  let isOpen = true;
  function show(): void {
    const time = playhead.get();
    picture = viewport.evaluate(history.doc, time);
    viewport.show(picture, time);
    const now = history.doc.objects.filter(({ terrain }) => terrain);
    if (now.length === land.length && now.every((object, place) => object === land[place])) return;
    land = now;
    // People walk on the land once it has been made and stands where it shall.
    if (history.doc.paths.length) void viewport.complete().then(showWalkers);
  }
  function showWalkers(): void {
    if (!isOpen) return;
    show();
    editor.redraw();
  }

  let { looking, playing, tool } = state.get();
  function follow(): void {
    const now = state.get();
    if (now.tool !== tool) {
      tool = now.tool;
      editor.tool.set(makeTool(editor, viewport));
    }
    if (now.looking !== looking)
      viewport.lookThrough(picture.cameras.find((camera) => camera.id === now.looking) ?? null);
    if (now.playing !== playing) viewport.playing = now.playing;
    viewport.showGrid(now.grid);
    ({ looking, playing } = now);
    drawMarks();
  }

  show();
  viewport.showGrid(state.get().grid);
  const kept = keptView(history.doc);
  if (kept) viewport.setOrbit(kept);
  else viewport.frame();
  const stops = [
    history.subscribe(show),
    playhead.subscribe(show),
    state.subscribe(follow),
    editor.onRedraw(drawMarks),
    qualityPreference.subscribe(() => viewport.setTier(preferredTier())),
  ];
  editor.viewport.set(viewport);

  return {
    tip,
    menu,
    view,
    lost,
    dispose() {
      isOpen = false;
      editor.viewport.set(null);
      for (const stop of stops) stop();
      hand.dispose();
      giveBackStage(stage);
      // The browser may collect the canvas minutes later; its memory is free at once.
      overlay.width = 0;
    },
  };
}

const spotIn = (host: HTMLElement, { clientX, clientY }: MouseEvent): Spot => {
  const { left, top } = host.getBoundingClientRect();
  return { x: clientX - left, y: clientY - top };
};

const flatViews = ["front", "side", "top"] as const;

function namedView({ yaw, pitch }: OrbitState): ViewName {
  const isNear = (value: number, wish = value) => Math.abs(value - wish) < 0.01;
  return (
    flatViews.find((name) => {
      const wish = viewOrbit(name);
      return isNear(yaw, wish.yaw) && isNear(pitch, wish.pitch);
    }) ?? "persp"
  );
}

/** The view as the file has it; nothing when it can't be read */
function keptView(scene: SceneDocument): OrbitState | undefined {
  try {
    const { target, yaw, pitch, distance } = JSON.parse(scene.extensions[viewKey] ?? "") as OrbitState;
    const numbers = [...target, yaw, pitch, distance];
    return numbers.length === 6 && numbers.every(Number.isFinite) && distance > 0
      ? { target, yaw, pitch, distance }
      : undefined;
  } catch {
    return undefined;
  }
}
