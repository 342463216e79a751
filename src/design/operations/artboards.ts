import { newID } from "../../base/id.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { type BoardSide, placeArtboardBeside, placeInOrder } from "../artboard-layout.ts";
import { copyName } from "../copy-name.ts";
import { setActiveArtboard, syncActiveArtboard, updateArtboard } from "../document.ts";
import { artboardRect, carriedBox, grownRect, rectsOverlap } from "../geometry.ts";
import { joinedPages } from "../joined-pages.ts";
import { fitGroupsToChildren } from "../layer-tree.ts";
import { pageSide } from "../page-side.ts";
import type { Artboard, Design, Layer, Point, PrintSpec, Rect } from "../records/index.ts";
import { sheetOfPaper } from "../sizes/print-geometry.ts";
import { findArtboard } from "./find.ts";
import { cloneLayers, updateLayers, withoutExportMarks } from "./layers.ts";
import { withArtHandedOn, withSharedArt } from "./shared-art.ts";
import { withFittedObjects } from "./smart-contents.ts";
import { layersBounds, seenLeaves } from "./transform.ts";

export interface ArtboardSize {
  readonly width: number;
  readonly height: number;
  readonly name?: string;
  readonly background?: string;
}

/** A new empty artboard beside the reference (the last one when there is none), which becomes the active one. */
export function addArtboard(
  design: Design,
  reference: Artboard | null | undefined,
  size: ArtboardSize,
  side: BoardSide = "right",
  position?: Point | null,
): { doc: Design; id: string } {
  const beside = reference ?? design.artboards.at(-1);
  const spot =
    position ??
    (beside ? placeArtboardBeside(design, beside, size.width, size.height, side) : { x: 0, y: 0 });
  const artboard: Artboard = {
    id: newID(),
    name: size.name || `Artboard ${design.artboards.length + 1}`,
    x: Math.round(spot.x),
    y: Math.round(spot.y),
    width: pageSide(size.width),
    height: pageSide(size.height),
    background: size.background || beside?.background || "#fffdf8",
    backgroundAlt: beside?.backgroundAlt || "#f3eae5",
    gradient: !size.background && Boolean(beside?.gradient),
    gradientType: beside?.gradientType ?? "linear",
    gradientAngle: beside?.gradientAngle ?? 145,
    // A page more in a book or an issue has to leave the press in the same size.
    ...(isNextPage(beside, size) && { print: beside.print }),
    layers: [],
  };
  return { doc: insertArtboard(design, artboard), id: artboard.id };
}

const isNextPage = (beside: Artboard | undefined, size: ArtboardSize): beside is Artboard =>
  beside?.print?.kind === "page" &&
  !size.background &&
  size.width === beside.width &&
  size.height === beside.height;

function insertArtboard(design: Design, artboard: Artboard): Design {
  const artboards = design.artboards.toSpliced(placeInOrder(design.artboards, artboard), 0, artboard);
  return syncActiveArtboard({ ...design, artboards, activeArtboardID: artboard.id });
}

/** A copy to the right of the artboard with all that it shows. */
export function duplicateArtboard(
  design: Design,
  boardID: string,
  position?: Point | null,
): { doc: Design; id: string } {
  const source = findArtboard(design, boardID);
  if (!source) return { doc: design, id: boardID };
  const spot = position ?? placeArtboardBeside(design, source, source.width, source.height);
  // It can be joined to the others again: the art that it shares must not lie on them twice.
  const { layers } = withSharedArt(source, design.artboards, true);
  const everything = layers.map(({ id }) => id);
  const copy: Artboard = {
    ...source,
    id: newID(),
    name: copyName(
      source.name,
      design.artboards.map(({ name }) => name),
    ),
    x: Math.round(spot.x),
    y: Math.round(spot.y),
    layers: fitGroupsToChildren(cloneLayers(layers, everything, source, source)),
  };
  return { doc: insertArtboard(design, copy), id: copy.id };
}

/** Pixels of a page that is drawn or dragged by hand, so that it can be grasped again */
export const shortestDrawnSide = 16;

/**
 * Layers keep their place on the board while the page changes around them. A new size ends its print set-up, but for
 * plain sheets and for a card or poster that is turned from upright to wide.
 */
export function resizeArtboard(design: Design, boardID: string, rect: Rect): Design {
  return reframe(design, boardID, (artboard) => {
    const width = pageSide(rect.w, shortestDrawnSide);
    const height = pageSide(rect.h, shortestDrawnSide);
    const sameSize = width === artboard.width && height === artboard.height;
    return reframed(artboard, Math.round(rect.x), Math.round(rect.y), width, height, sameSize);
  });
}

/** What shows the artboard elsewhere keeps up with it. */
function reframe(design: Design, boardID: string, change: (artboard: Artboard) => Artboard): Design {
  const before = findArtboard(design, boardID);
  const changed = updateArtboard(design, boardID, change);
  return before ? withFittedObjects(changed, before) : changed;
}

/**
 * After a page has changed its size where it stands: those that it would cover or touch make room, with all that stands
 * beyond them, since joined pages show each other's art. Slides behind a narrower one close up. `before`: the page as it
 * was
 */
export function makeRoom(design: Design, before: Artboard): Design {
  const page = findArtboard(design, before.id);
  if (!page) return design;
  const [was, is] = [artboardRect(before), artboardRect(page)];
  const across = {
    start: was.x,
    end: was.x + was.w,
    before: was.x - is.x,
    behind: is.x + is.w - was.x - was.w,
  };
  const along = {
    start: was.y,
    end: was.y + was.h,
    before: was.y - is.y,
    behind: is.y + is.h - was.y - was.h,
  };
  const earlier = design.artboards.map((other) => (other === page ? before : other));
  const isNarrower = is.w < was.w && is.x === was.x;
  const boards = isNarrower ? closedUp(earlier, design.artboards, before, was.w - is.w) : design.artboards;
  const isCovered = (other: Artboard) =>
    other !== page && rectsOverlap(artboardRect(other), is) && !rectsOverlap(artboardRect(other), was);
  const isJoined = (groups: ReturnType<typeof joinedPages>, other: Artboard) =>
    groups.get(other.id) === groups.get(page.id);
  const [joined, now] = [joinedPages(earlier), joinedPages(boards)];
  const isTooLarge = boards.some(
    (other) => isCovered(other) || (isJoined(now, other) && !isJoined(joined, other)),
  );
  if (!isTooLarge && boards === design.artboards) return design;
  const artboards = boards.map((other) => {
    if (other === page || !isTooLarge) return other;
    const { x, y, w, h } = artboardRect(other);
    return patchRecord(other, { x: x + giveWay(x, w, across), y: y + giveWay(y, h, along) });
  });
  return syncActiveArtboard({ ...design, artboards });
}

/** Where a page began and ended along one axis, and by how much it grew at either end */
interface Growth {
  readonly start: number;
  readonly end: number;
  readonly before: number;
  readonly behind: number;
}

function giveWay(at: number, size: number, { start, end, before, behind }: Growth): number {
  if (at >= end) return Math.max(0, behind);
  return at + size <= start ? -Math.max(0, before) : 0;
}

/** The artboard as another piece of the board, its layers where they were. */
function reframed(
  artboard: Artboard,
  x: number,
  y: number,
  width: number,
  height: number,
  keepsPrint: boolean,
): Artboard {
  const frame = { x, y, width, height };
  if (patchRecord(artboard, frame) === artboard) return artboard;
  const layers = artboard.layers.map((layer): Layer => ({ ...layer, ...carriedBox(layer, artboard, frame) }));
  const { print: before, perspective, ...fields } = artboard;
  const print = keepsPrint ? before : (turnedSheet(before, artboard, frame) ?? plainSheet(before, frame));
  const [left, up] = [x - (artboard.x || 0), y - (artboard.y || 0)];
  return {
    ...fields,
    ...frame,
    // The art that was laid on it stays, too.
    ...(perspective && {
      perspective: {
        ...perspective,
        ...{ vp1: perspective.vp1 - left, vp2: perspective.vp2 - left },
        ...{ horizon: perspective.horizon - up, ground: perspective.ground - up },
      },
    }),
    ...(print && { print }),
    layers: fitGroupsToChildren(layers),
  };
}

const turnedSheet = (
  print: PrintSpec | undefined,
  before: ArtboardSize,
  { width, height }: ArtboardSize,
): PrintSpec | undefined =>
  print?.kind === "page" && width === before.height && height === before.width
    ? { ...print, trimW: print.trimH, trimH: print.trimW }
    : undefined;

/** A sheet without bleed has no cut that a new size could spoil: it keeps its resolution, or it would print many times as large. */
const plainSheet = (print: PrintSpec | undefined, { width, height }: ArtboardSize): PrintSpec | undefined =>
  print?.kind === "page" && print.bleed === 0
    ? { ...print, ...sheetOfPaper(width, height, print.dpi, print.unit) }
    : undefined;

export function moveArtboard(design: Design, boardID: string, x: number, y: number): Design {
  return updateArtboard(design, boardID, (artboard) =>
    patchRecord(artboard, { x: Math.round(x), y: Math.round(y) }),
  );
}

/** Never removes the last one. */
export function removeArtboard(design: Design, boardID: string): Design {
  const place = design.artboards.findIndex((artboard) => artboard.id === boardID);
  if (place < 0 || design.artboards.length < 2) return design;
  const page = design.artboards[place]!;
  const before = withArtHandedOn(design.artboards, page);
  const artboards = closedUp(before, before.toSpliced(place, 1), page, page.width);
  const next = { ...design, artboards };
  const active =
    design.activeArtboardID === boardID ? artboards[Math.max(0, place - 1)].id : design.activeArtboardID;
  return withoutExportMarks(setActiveArtboard(next, active), (mark) => mark.boardID === boardID);
}

/**
 * Slides to the right of a page that went or got narrower close up: a picture that runs across all of them would end at
 * the gap. Pages that stand apart, or in several rows, stay where they are.
 */
function closedUp(
  before: readonly Artboard[],
  after: readonly Artboard[],
  page: Artboard,
  gap: number,
): readonly Artboard[] {
  const [joined, left] = [joinedPages(before), joinedPages(after)];
  const strip = after.filter(({ id }) => joined.get(id) === joined.get(page.id));
  const isTorn = new Set(strip.map(({ id }) => left.get(id))).size > 1;
  if (!isTorn || strip.some(({ y }) => y !== page.y)) return after;
  return after.map((board) =>
    strip.includes(board) && board.x > page.x ? { ...board, x: board.x - gap } : board,
  );
}

/** The page shrinks or grows around what can be seen of its art; what only adjusts other layers is none. */
export function fitArtboardToContent(design: Design, boardID: string, margin = 0): Design {
  const artboard = findArtboard(design, boardID);
  const bounds = artboard && layersBounds(artboard, seenLeaves(artboard.layers, null));
  return bounds ? makeRoom(resizeArtboard(design, boardID, grownRect(bounds, margin)), artboard) : design;
}

/** Gives a name to every layer that has none. */
export function nameUnnamedLayers(
  design: Design,
  boardID: string,
  nameFor: (layer: Layer) => string,
): Design {
  const unnamed = findArtboard(design, boardID)?.layers.filter((layer) => !layer.name) ?? [];
  return updateLayers(
    design,
    boardID,
    unnamed.map((layer) => layer.id),
    (layer) => ({ name: nameFor(layer) }),
  );
}

/** Whole pixels from the artboard's corner; larger than the page adds room. */
export interface ArtboardCrop extends Rect {
  readonly boardID: string;
}

/** Cuts the page to the rectangle; layers stay where they are on the board. */
export function applyArtboardCrop(design: Design, crop: ArtboardCrop): Design {
  return reframe(design, crop.boardID, (artboard) =>
    reframed(
      artboard,
      (artboard.x || 0) + crop.x,
      (artboard.y || 0) + crop.y,
      pageSide(crop.w),
      pageSide(crop.h),
      false,
    ),
  );
}
