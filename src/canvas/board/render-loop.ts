import { clamp } from "../../base/maths.ts";
import { isMoving, movingHand } from "../../base/moving-hand.ts";
import { commonBounds, grownRect, rectContains, rectsOverlap } from "../../design/geometry.ts";
import { hasActiveEffects } from "../../design/layer-effects.ts";
import type { Artboard, Point, Rect, View } from "../../design/records/index.ts";
import { surroundingsReach } from "../../render/artboard/adjust-layer.ts";
import { type ArtboardPainter, createArtboardPainter } from "../../render/artboard/artboard-painter.ts";
import { slowPixels } from "../../render/artboard/drawing.ts";
import { boardsShown } from "../../render/artboard/preload.ts";
import { context2D, createCanvas } from "../../render/canvas.ts";
import { renderPixelRatio } from "../editor/canvas-preferences.ts";
import type { Editor } from "../editor/editor.ts";
import { boardInSight } from "./in-sight.ts";
import { showOutlines } from "./outline-view.ts";
import { type Appearance, softProofOf } from "./soft-proof.ts";
import { spillStamps } from "./spills.ts";
import { createTiledCanvas, type TiledCanvas } from "./tiled-canvas.ts";
import type { BoardState } from "./types.ts";

interface Drawn {
  readonly element: HTMLElement;
  readonly picture: TiledCanvas;
  readonly painter: ArtboardPainter;
  board: Artboard | null;
  /** What else it shows */
  key: string;
  /** The same without the artboards that smart layers show */
  own: string;
  /** The appearance that it shows */
  inks: string;
  /** Canvas pixels for each of the artboard's */
  scale: number;
  /** Pixels in it changed without the records saying so */
  stale: boolean;
  /** Drawn while a gesture ran, when moved layers may lie half a pixel off */
  moving: boolean;
  /** The part of the board that was in sight then: nothing else had to be true */
  seen: Rect | null;
  /** Milliseconds that a pixel took when all of it was painted */
  pace: number;
  /** Milliseconds that a drawing has taken that goes on over several frames */
  spent: number;
  /** Layers that were shown without their effects the last time; null once effects may take as long as they do */
  waiting: number | null;
  /** The idle time in which they are worked out */
  finishing: number;
  /** Where the canvas lies on its board */
  place: Place;
  /** What the screen shows; null when that isn't true everywhere */
  shown: Look | null;
  /** With all effects and pictures, be they those of another zoom */
  finished: boolean;
  /** The canvas still lacks effects, and the screen goes on showing what was finished */
  held: boolean;
}

/** What a page looks like at any zoom */
interface Look {
  readonly board: Artboard;
  readonly content: string;
}

/** A part of an artboard, painted on a canvas of that size */
interface Painting {
  readonly look: Look;
  readonly width: number;
  readonly height: number;
  readonly place: Place;
  /** In artboard pixels */
  readonly part: Rect;
  /** What has been seen in its place so far */
  readonly before: Drawn;
  /** Something else lies over it */
  readonly isCovered: boolean;
}

/** Scale, then the artboard pixel that comes to the canvas's corner */
type Place = readonly [scale: number, left: number, top: number];

interface Page {
  readonly base: Drawn;
  readonly detail: Drawn;
}

export interface RenderLoopInputs {
  readonly editor: Editor;
  board(): BoardState;
  /** True while a gesture runs */
  dragging(): boolean;
}

/** Milliseconds that effects may hold up the screen; the others are worked out in idle time. */
const effectsBudget = 350;
/** Milliseconds of that work at a time */
const effectsStep = 40;
/** Milliseconds until what is done so far is shown, and how many times as long as that takes at least */
const effectsShown = [700, 3] as const;
/** Milliseconds to give workers a start while the rest of the page is still being drawn */
const handingOver = 12;

/** Milliseconds for which a layer has to lie under the pointer until it is expected to be moved */
const passingTime = 60;
/** Milliseconds that a step of getting ready for that may take */
const restOfIdleTime = 10;

/** Of the view's size, drawn around it in detail: usually, and at most, for adjustments that look far around themselves */
const detailMargin = [0.12, 0.5] as const;

/** Screen pixels around the view that a gesture keeps true, too */
const sightMargin = 40;

/** Milliseconds after which the artboards that can wait are left to the next frame */
const frameBudget = 8;
/** Milliseconds that a page may take to be drawn sharper on the way; to show it costs the browser a few times that. */
const wayBudget = 2;
/** Milliseconds in a frame for a drawing that nobody waits for: while a hand moves, and after that */
const restBudget = [10, 40] as const;

/** On the pixels themselves: a filter of the page would be worked out anew in every frame. */
const outlineView: Appearance = { key: "outlines", change: showOutlines };

/**
 * Draws the artboards in view, at most once a frame. Each has a base picture at a bounded scale and, when zoomed
 * in further, a detail picture of the visible part. Panning and zooming only move them; sharper ones follow once
 * the view has been still.
 */
export function createRenderLoop({ editor, board: boardState, dragging }: RenderLoopInputs) {
  const pages = new Map<string, Page>();
  const stamp = createStamps();
  let frame = 0;
  let appearance: Appearance | null = null;
  let expecting = 0;
  let expected = { layers: "", since: 0 };

  function request(): void {
    if (!frame) frame = requestAnimationFrame(draw);
  }

  function attach(boardID: string, base: HTMLElement, detail: HTMLElement): () => void {
    const page = { base: drawnOn(base), detail: drawnOn(detail) };
    pages.set(boardID, page);
    request();
    return () => {
      if (pages.get(boardID) === page) pages.delete(boardID);
    };
  }

  function forget(boardID?: string): void {
    for (const [id, page] of pages) {
      if (boardID && id !== boardID) continue;
      page.base.stale = page.detail.stale = true;
      page.base.shown = page.detail.shown = null;
    }
    request();
  }

  function draw(): void {
    frame = 0;
    const state = editor.state.get();
    const { size, settledView } = boardState();
    const { view, options } = state;
    const doc = state.ahead ?? state.doc;
    const visible = boardInSight(view, size);
    const nearby = boardInSight(view, size, 200);
    const still = view === settledView;
    appearance = options.outlines ? outlineView : softProofOf(options, request);
    const content = [
      stamp(doc.assets),
      stamp(doc.books),
      stamp(state.overrides),
      doc.carousel.pageNumbers ? 1 : 0,
      doc.artboards.length,
      appearance?.key ?? "",
    ].join("|");
    const targetAt = ({ zoom }: View) => clamp(zoom * renderPixelRatio(), 0.02, 8);
    const target = targetAt(settledView);
    const spills = spillStamps(doc.artboards, stamp);
    const started = performance.now();
    let unfinished = false;
    let drew = false;
    const mayWait = (drawn: Drawn, artboard: Artboard, own: string) => {
      // Of a design that has just been opened the first pages show at once, the others in the next frames.
      const isNew = !drawn.board;
      if (!isNew && (drawn.board !== artboard || drawn.stale)) return false;
      // A page that only shows the dragged one follows in frames in which the hand rests.
      if (drew && dragging() && drawn.own === own) return true;
      return still ? performance.now() - started > frameBudget : drew;
    };

    for (const artboard of changedFirst(doc.artboards)) {
      const page = pages.get(artboard.id);
      if (!page) continue;
      const rect = { x: artboard.x, y: artboard.y, w: artboard.width, h: artboard.height };
      const far = !rectsOverlap(rect, grownRect(visible, visible.w, visible.h));
      if (!rectsOverlap(rect, nearby)) {
        hide(page.detail);
        if (far && still) shrink(page.base);
        if (page.base.board) continue;
      }
      const embedded = boardsShown(doc, [artboard]).slice(1).map(stamp).join(",");
      const own = `${content}|${state.imagesTick}|${spills.get(artboard.id) ?? ""}`;
      const key = `${own}|${embedded}`;
      const look = { board: artboard, content: `${content}|${spills.get(artboard.id) ?? ""}|${embedded}` };
      const fine = far
        ? farSide / Math.max(artboard.width, artboard.height)
        : baseScale(artboard, still ? target : Math.min(target, targetAt(view)));
      // Even a little less than the screen's pixels blurs small text.
      const around = target > fine ? surroundingsReach(artboard, target) : 0;
      const wantsDetail = target > fine && around < Number.POSITIVE_INFINITY;
      // On its way nobody reads a page: it shows what there is, and what comes anew comes at half the size.
      const scale = still || far ? fine : fine / 2;
      const isSharp = still ? page.base.scale === scale : page.base.scale >= scale / 2;
      const isTrue = isCurrent(page.base, artboard, key);
      // What is only blurred or lacks pictures, and would hold up the way, is mended at its end.
      const time = page.base.pace * artboard.width * artboard.height * scale ** 2;
      if (!still && (isTrue ? !isSharp : isSame(page.base, look)) && time > wayBudget) continue;
      const current = isSharp && isTrue;
      if (!current && mayWait(page.base, artboard, own)) {
        unfinished = true;
        continue;
      }
      const drewDetail =
        (still || page.detail.board) && drawDetail(page, look, target, wantsDetail ? around : null, key);
      // Under the detail nobody sees it yet.
      const hidden = wantsDetail && page.base.board;
      if (drewDetail) drew = true;
      if (current || (hidden && (dragging() || state.ahead || page.detail.waiting))) continue;
      if (hidden && drewDetail) {
        unfinished = true;
        continue;
      }
      const width = Math.max(1, Math.round(artboard.width * scale));
      const height = Math.max(1, Math.round(artboard.height * scale));
      const part = { x: 0, y: 0, w: artboard.width, h: artboard.height };
      const place: Place = [width / artboard.width, 0, 0];
      const isCovered = !page.detail.element.hidden;
      const wanted = keyAfter(page.base, key);
      paint(page.base, { look, width, height, place, part, before: page.base, isCovered });
      Object.assign(page.base, { board: artboard, key: wanted, own, scale, stale: false });
      if (wanted !== key) unfinished = true;
      drew = true;
    }
    if (unfinished) request();
    else if (still) expectMove();
  }

  /** What is dragged is never kept waiting by what shows it elsewhere. */
  function changedFirst(artboards: readonly Artboard[]): readonly Artboard[] {
    if (!dragging()) return artboards;
    const changed = (artboard: Artboard) => pages.get(artboard.id)?.base.board !== artboard;
    return [...artboards.filter(changed), ...artboards.filter((artboard) => !changed(artboard))];
  }

  /**
   * Draws what the settled view shows of the artboard, with so much `around` it; false when that is there already or
   * isn't wanted.
   */
  function drawDetail(
    { base, detail }: Page,
    look: Look,
    scale: number,
    around: number | null,
    content: string,
  ): boolean {
    const artboard = look.board;
    const { size, settledView } = boardState();
    const settled = boardInSight(settledView, size);
    const rect = { x: artboard.x, y: artboard.y, w: artboard.width, h: artboard.height };
    const margin = (length: number) => length * clamp((around ?? 0) / length, ...detailMargin);
    const region =
      around === null ? null : commonBounds(rect, grownRect(settled, margin(settled.w), margin(settled.h)));
    if (!region || region.w < 1 || region.h < 1) {
      hide(detail);
      return false;
    }
    const left = Math.floor(region.x - artboard.x);
    const top = Math.floor(region.y - artboard.y);
    const width = Math.ceil(region.x + region.w - artboard.x) - left;
    const height = Math.ceil(region.y + region.h - artboard.y) - top;
    const key = [content, scale.toFixed(3), left, top, width, height].join("|");
    if (isCurrent(detail, artboard, key)) return false;
    const across = Math.max(1, Math.round(width * scale));
    const down = Math.max(1, Math.round(height * scale));
    const { element } = detail;
    const wantedKey = keyAfter(detail, key);
    const isShown = paint(detail, {
      look,
      width: across,
      height: down,
      place: [across / width, left, top],
      part: { x: left, y: top, w: width, h: height },
      before: element.hidden ? base : detail,
      isCovered: false,
    });
    if (isShown) {
      element.hidden = false;
      // Its squares go on from those around it.
      element.style.setProperty("--finer", String(across / width));
      element.style.setProperty("--left", `${(-left * across) / width}px`);
      element.style.setProperty("--top", `${(-top * across) / width}px`);
    }
    Object.assign(detail, { board: artboard, key: wantedKey, stale: false });
    if (wantedKey !== key) request();
    return true;
  }

  /** Answers whether the screen shows it: what was seen there with its effects stays until the new ones are ready. */
  function paint(drawn: Drawn, { look, width, height, place, part, before, isCovered }: Painting): boolean {
    const { picture, painter } = drawn;
    const artboard = look.board;
    const [scale, left, top] = place;
    const isResized = picture.canvas.width !== width || picture.canvas.height !== height;
    drawn.place = place;
    if (isResized) {
      picture.resize(width, height, artboard.transparent);
      painter.forget();
    }
    const wasHeld = drawn.held;
    drawn.moving = dragging();
    const { view, size } = { view: editor.state.get().view, size: boardState().size };
    drawn.seen = drawn.moving ? boardInSight(view, size, sightMargin) : null;
    const seen = drawn.seen && onCanvas(drawn.seen, artboard, place);
    const { doc, ahead, overrides } = editor.state.get();
    cancelIdleCallback(drawn.finishing);
    const begin = performance.now();
    const isPatient = drawn.waiting === null && drawn.board === artboard;
    const isKnown = isSame(before, look);
    const mayWait = isKnown && before.finished && !drawn.moving;
    // What is seen already may take its time to get sharp.
    const isCalm = isKnown && !drawn.moving;
    // Once some have been left to idle time, all are.
    const isLate = drawn.waiting && drawn.board === artboard;
    const budget = isLate ? 0 : mayWait ? effectsStep : effectsBudget;
    // A single large layer would take longer than any budget.
    const leavesSlow = mayWait || (!drawn.moving && !!(drawn.waiting || (isKnown && before.waiting)));
    const most = leavesSlow ? slowPixels : Number.POSITIVE_INFINITY;
    const state = {
      doc: ahead ?? doc,
      images: editor.images,
      overrides: new Map(Object.entries(overrides)),
      asyncGrade: true,
      moving: drawn.moving,
      ...(!isPatient && { late: spentOn(artboard, budget, most) }),
    };
    try {
      const isResting = !isMoving(movingHand);
      const time = restBudget[isResting ? 1 : 0];
      const isOver = () => performance.now() - begin > time;
      const shown = { scale, left, top, mayLag: true, ...(seen && { seen }), ...(isCalm && { isOver }) };
      const spent = painter.isUnderWay ? drawn.spent : 0;
      const changed = painter.paint(artboard, state, shown);
      drawn.spent = spent + performance.now() - begin;
      if (painter.isBehind) request();
      if (painter.isUnderWay) {
        const handedOver = performance.now() + handingOver;
        if (isResting) painter.finish(() => performance.now() > handedOver);
        drawn.held = true;
        picture.hold();
        return false;
      }
      if (changed && changed.w * changed.h === width * height) drawn.pace = drawn.spent / (width * height);
      drawn.held = painter.lacks && mayWait;
      if (painter.waiting) finishEffects(drawn, begin);
      else drawn.waiting = 0;
      if (drawn.held) {
        picture.hold();
        return false;
      }
      const inks = appearance?.key ?? "";
      const region = drawn.inks === inks && !wasHeld ? changed : { x: 0, y: 0, w: width, h: height };
      const pixels = region === changed ? painter.pixels : null;
      picture.place(part);
      // Where the same was seen before, only less sharp, what is out of sight can wait.
      const inSight = isKnown ? onCanvas(boardInSight(view, size), artboard, place) : undefined;
      const first = isCovered ? null : inSight;
      const isPassing = isKnown && painter.waiting > 0 && !drawn.waiting;
      picture.show(region, { change: appearance?.change, sight: seen, pixels, first, isPassing });
      drawn.inks = inks;
      // A gesture keeps only what is in sight true.
      drawn.shown = drawn.moving ? null : look;
      drawn.finished = painter.isFinished || (painter.waiting > 0 && !painter.lacks);
      return true;
    } catch (error) {
      console.error("Vemble could not draw an artboard", error);
      picture.hold();
      return false;
    }
  }

  /** The page is drawn again whenever a good part of its effects has been worked out. */
  function finishEffects(drawn: Drawn, begin: number): void {
    const { waiting } = drawn.painter;
    const [soonest, share] = effectsShown;
    const shown = begin + Math.max(soonest, share * drawn.spent);
    const next = () => {
      drawn.finishing = requestIdleCallback(work, { timeout: effectsStep });
    };
    const work = () => {
      if (dragging()) return next();
      const step = performance.now();
      const isDone = drawn.painter.finish(() => performance.now() - step > effectsStep);
      if (!isDone && (drawn.held || performance.now() < shown)) return next();
      // What found no room in memory would wait for ever.
      drawn.waiting = isDone ? null : waiting;
      drawn.stale = true;
      request();
    };
    next();
  }

  /** Gets ready for the layer under the pointer, or else the selected ones, to be moved: to be called now and then. */
  function expectMove(isUnderWay = false): void {
    // Once begun it goes on beside other frames, which leave hardly any idle time.
    const manner = isUnderWay ? { timeout: restOfIdleTime } : {};
    if (!expecting) expecting = requestIdleCallback(prepareMove, manner);
  }

  function prepareMove(deadline: IdleDeadline): void {
    expecting = 0;
    const { doc, sel, view } = editor.state.get();
    const { hover, size, settledView } = boardState();
    if (frame || view !== settledView) return;
    const layers = hover && !sel.ids.includes(hover) ? [hover] : sel.ids;
    const artboard = doc.artboards.find((each) => each.layers.some(({ id }) => id === layers[0]));
    const page = artboard && pages.get(artboard.id);
    if (!page) return;
    const drawn = page.detail.board ? page.detail : page.base;
    // A press goes before the movement by a few frames' time.
    const isHeld = dragging();
    if (drawn.board !== artboard || drawn.stale || (isHeld && drawn.moving)) return;
    const target = layers.join();
    if (target !== expected.layers) expected = { layers: target, since: performance.now() };
    const seen = onCanvas(boardInSight(view, size, sightMargin), artboard, drawn.place);
    const isOver = () => deadline.timeRemaining() < restOfIdleTime;
    // A pointer on its way passes many layers.
    const isPassing = !isHeld && performance.now() - expected.since < passingTime;
    const isDone = drawn.painter.prepare(artboard, new Set(layers), seen, isOver, isPassing);
    if (isPassing) setTimeout(expectMove, passingTime);
    else if (!isDone) expectMove(true);
    else if (drawn.painter.expectsHand) drawn.picture.expect(seen);
  }

  /** A drawing that goes on may lack what has arrived since it began: the old key has the page looked at once more. */
  const keyAfter = ({ painter, key }: Drawn, wanted: string): string => (painter.isUnderWay ? key : wanted);

  /** What was drawn during a gesture is drawn once more after it. */
  const isCurrent = (
    { board, key, stale, moving, seen, painter }: Drawn,
    artboard: Artboard,
    wanted: string,
  ): boolean =>
    board === artboard &&
    key === wanted &&
    !stale &&
    !painter.isBehind &&
    !(moving && !dragging()) &&
    !(seen && !rectContains(seen, boardInSight(editor.state.get().view, boardState().size)));

  function pixelAt({ id, x, y }: Artboard, point: Point): Uint8ClampedArray | null {
    const page = pages.get(id);
    const at = { x: point.x - x, y: point.y - y };
    const finer = page?.detail.element.hidden ? null : page?.detail.picture.pixelAt(at);
    return finer ?? page?.base.picture.pixelAt(at) ?? null;
  }

  return {
    request,
    attach,
    pixelAt,
    forget,
    expectMove,
    picture: (boardID: string) => pages.get(boardID)?.base.picture.canvas ?? null,
    dispose: () => {
      cancelAnimationFrame(frame);
      cancelIdleCallback(expecting);
    },
  };
}

function drawnOn(element: HTMLElement): Drawn {
  const picture = createTiledCanvas(element, () => {
    drawn.board = drawn.shown = null;
    painter.forget();
  });
  const painter = createArtboardPainter(picture.canvas);
  const drawn: Drawn = {
    element,
    picture,
    painter,
    board: null,
    key: "",
    own: "",
    inks: "",
    scale: 0,
    stale: false,
    moving: false,
    seen: null,
    pace: 0,
    spent: 0,
    waiting: 0,
    finishing: 0,
    place: [1, 0, 0],
    shown: null,
    finished: false,
    held: false,
  };
  return drawn;
}

/** Layers with effects after which it shows how long the others will take */
const triedEffects = 10;

/**
 * Tells when a page's effects have to wait: those on more than the most pixels always, others after the budget, or at
 * once when all would take several times as long.
 */
function spentOn({ layers }: Artboard, budget: number, most: number): (pixels: number) => boolean {
  const begin = performance.now();
  const all = layers.filter(hasActiveEffects).length;
  let [tried, isSpent] = [0, false];
  return (pixels) => {
    if (pixels > most) return true;
    const passed = performance.now() - begin;
    isSpent ||= passed >= budget || (tried >= triedEffects && (passed / tried) * all > 4 * budget);
    tried++;
    return isSpent;
  };
}

/** The longer side of the picture that a page far outside the view keeps, so that zooming out shows no blanks. */
const farSide = 256;

function shrink(base: Drawn): void {
  const { board, picture, painter, held } = base;
  const { width, height } = picture.canvas;
  const scale = farSide / Math.max(width, height);
  if (!board || held || scale >= 1) return;
  const small = createCanvas(Math.round(width * scale), Math.round(height * scale));
  context2D(small).drawImage(picture.canvas, 0, 0, small.width, small.height);
  picture.resize(small.width, small.height, board.transparent);
  context2D(picture.canvas).drawImage(small, 0, 0);
  picture.place({ x: 0, y: 0, w: board.width, h: board.height });
  picture.show({ x: 0, y: 0, w: small.width, h: small.height });
  painter.forget();
  base.scale = small.width / board.width;
}

function hide(detail: Drawn): void {
  detail.board = detail.shown = null;
  detail.held = false;
  if (detail.element.hidden && detail.picture.canvas.width === 1) return;
  detail.element.hidden = true;
  detail.picture.resize(1, 1);
  detail.picture.show(null);
}

/** At most the target, 4096 pixels on the longer side, 8 megapixels, and 3 pixels for each of the artboard's. */
function baseScale({ width, height }: Artboard, target: number): number {
  const longer = Math.max(1, width, height);
  return Math.max(0.02, Math.min(target, 4096 / longer, Math.sqrt(8e6 / Math.max(1, width * height)), 3));
}

/** Whether the screen shows that already, though it may be less sharp */
const isSame = ({ shown }: Drawn, { board, content }: Look): boolean =>
  shown?.board === board && shown.content === content;

/** In whole pixels of the canvas */
const onCanvas = ({ x, y, w, h }: Rect, artboard: Artboard, [scale, left, top]: Place): Rect => ({
  x: Math.floor((x - artboard.x - left) * scale),
  y: Math.floor((y - artboard.y - top) * scale),
  w: Math.ceil(w * scale) + 1,
  h: Math.ceil(h * scale) + 1,
});

/** A small number for each record, the same for the same record; nothing gives 0. */
function createStamps() {
  const stamps = new WeakMap<object, number>();
  let last = 0;
  return (record: object | undefined): number => {
    if (!record) return 0;
    let stamp = stamps.get(record);
    if (!stamp) stamps.set(record, (stamp = ++last));
    return stamp;
  };
}
