import { newID } from "../base/id.ts";
import { artboardGap, layoutArtboardsInRows, layoutArtboardsStrip } from "./artboard-layout.ts";
import { mirrorOf, plainCarousel, plainGuides, syncActiveArtboard } from "./document.ts";
import { groupsFromTags, upgradeLegacyLayer } from "./legacy-layers.ts";
import type { Artboard, Design, Layer } from "./records/index.ts";

/** What may come in: a design of any age, or a part of one. */
type StoredDesign = { readonly [Key in keyof Design]?: unknown };

/**
 * Every stored, imported or older design passes here. Fields that it doesn't name stay, also those of newer versions;
 * layer fields are not checked, since each reader applies their defaults.
 */
export function normalizeDesign(stored?: object | null): Design {
  const record: StoredDesign = stored ?? {};
  const artboards = recordsIn<Artboard>(record.artboards).map((artboard) =>
    artboard.id ? artboard : { ...artboard, id: newID() },
  );
  const design = artboards.length
    ? fromArtboards({ ...(record as Design), version: 2 }, artboards)
    : fromSinglePage(record);
  return syncActiveArtboard(completeFields(design.engine === 3 ? design : upgradeEngine(design)));
}

function fromArtboards(record: Design, artboards: readonly Artboard[]): Design {
  const active = artboards.find((artboard) => artboard.id === record.activeArtboardID) ?? artboards[0];
  const design: Design = { ...record, artboards, activeArtboardID: active.id };
  // Before engine 3 the mirror was the truth for the active artboard.
  if (record.engine === 3 || !Array.isArray(record.layers)) return design;
  const restored: Artboard = {
    ...active,
    width: sizeOr(record.width, active.width),
    height: sizeOr(record.height, active.height),
    background: record.background ?? active.background,
    backgroundAlt: record.backgroundAlt ?? active.backgroundAlt,
    gradient: record.gradient ?? active.gradient,
    gradientType: record.gradientType ?? active.gradientType,
    gradientAngle: record.gradientAngle ?? active.gradientAngle,
    layers: record.layers,
  };
  return { ...design, artboards: artboards.map((artboard) => (artboard === active ? restored : artboard)) };
}

function fromSinglePage(record: StoredDesign): Design {
  const text = (value: unknown): string | undefined =>
    typeof value === "string" && value ? value : undefined;
  const artboard: Artboard = {
    id: newID(),
    name: "Artboard 1",
    x: 0,
    y: 0,
    width: sizeOr(record.width, 1200),
    height: sizeOr(record.height, 1500),
    background: text(record.background) ?? "#fffdf8",
    backgroundAlt: text(record.backgroundAlt) ?? text(record.background) ?? "#f3eae5",
    gradient: Boolean(record.gradient),
    gradientType: "linear",
    gradientAngle: 145,
    layers: recordsIn<Layer>(record.layers),
  };
  return {
    version: 2,
    engine: 0,
    ...mirrorOf(artboard),
    assets: (record.assets as Design["assets"]) ?? {},
    activeArtboardID: artboard.id,
    artboards: [artboard],
    carousel: plainCarousel,
    guides: plainGuides,
  };
}

function upgradeEngine(design: Design): Design {
  const placed = design.artboards.every(({ x, y }) => Number.isFinite(x) && Number.isFinite(y));
  const artboards = placed
    ? design.artboards
    : design.carousel?.continuity
      ? layoutArtboardsStrip(design.artboards.map((artboard) => ({ ...artboard, x: 0, y: 0 })))
      : layoutArtboardsInRows(design.artboards, design.artboards.length, artboardGap);
  const upgraded = artboards.map((artboard) => ({
    ...artboard,
    layers: groupsFromTags(
      recordsIn<Layer>(artboard.layers).map((layer) => upgradeLegacyLayer(layer, artboard)),
    ),
  }));
  return { ...design, artboards: upgraded, engine: 3 };
}

function completeFields(design: Design): Design {
  return {
    ...design,
    assets: recordOr(design.assets, {}),
    carousel: recordOr(design.carousel, plainCarousel),
    guides: recordOr(design.guides, plainGuides),
    artboards: design.artboards.map((artboard) => {
      const layers = recordsIn<Layer>(artboard.layers);
      const { x, y } = artboard;
      if (layers === artboard.layers && x !== undefined && y !== undefined) return artboard;
      return { ...artboard, x: x ?? 0, y: y ?? 0, layers };
    }),
  };
}

const recordOr = <Value extends object>(value: Value | null | undefined, fallback: Value): Value =>
  typeof value === "object" && value && !Array.isArray(value) ? value : fallback;

/** A non-zero number, also one written as text. */
function sizeOr(value: unknown, fallback: number): number {
  const size = Number(value);
  return Number.isFinite(size) && size !== 0 ? size : fallback;
}

/** The list itself when all its members are records, else those that are. */
function recordsIn<Member extends object>(value: unknown): readonly Member[] {
  if (!Array.isArray(value)) return [];
  const usable = (member: unknown): member is Member => typeof member === "object" && member !== null;
  return value.every(usable) ? value : value.filter(usable);
}
