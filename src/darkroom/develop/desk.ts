import { createContext, useContext } from "react";
import { createStore, type Store } from "../../base/store.ts";
import { newLocal } from "../../design/local-adjustments.ts";
import type { LocalAdjustment, Point } from "../../design/records/index.ts";
import { notify, useSlice } from "../../kit/index.ts";
import type { DrawnKind } from "../../panels/photo/studio-photo.ts";
import { identityCrop, isCropped } from "../../photo/edits/crop.ts";
import type { PhotoEdits } from "../../photo/edits/photo-edits.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import type { CropWork } from "./crop-frame.ts";
import { type Development, developPhoto } from "./development.ts";
import { shownEdits } from "./steps.ts";

/** How the photo is looked at, and what the hand is doing on it */
export interface DeskState {
  readonly tab: "presets" | "history";
  readonly zoom: "fit" | "1:1";
  /** What is in the middle of the stage at 1:1, in fractions of the cropped photo */
  readonly middle: Point;
  readonly original: boolean;
  /** Where the original ends and the developed photo begins, 0..1 */
  readonly split: number | null;
  readonly crop: CropWork | null;
  readonly activeMask: string | null;
  readonly maskTool: DrawnKind | null;
  /** Percent of the photo's width */
  readonly brush: number;
  readonly overlay: boolean;
}

const usual: DeskState = {
  tab: "history",
  zoom: "fit",
  middle: { x: 0.5, y: 0.5 },
  original: false,
  split: null,
  crop: null,
  activeMask: null,
  maskTool: null,
  brush: 8,
  overlay: false,
};

export interface Desk {
  readonly photo: PhotoRecord;
  readonly view: Store<DeskState>;
  readonly development: Development;
  edits(): PhotoEdits;
  openCrop(): void;
  /** Whoever goes on to other work or to the next photo means the frame as it stands. */
  closeCrop(apply: boolean): void;
  startMask(kind: DrawnKind): void;
  endMask(): void;
  /** The mask takes its new shape, or joins the others. */
  saveMask(mask: LocalAdjustment): void;
  /** Takes the active mask away. */
  removeMask(): void;
  newMask(kind: DrawnKind): LocalAdjustment;
  toggleSplit(): void;
  toggleZoom(): void;
  reset(): void;
}

/** A photo on the desk. The next one is looked at in the same way. */
export function createDesk(
  photo: PhotoRecord,
  keep: (edits: PhotoEdits | undefined) => Promise<unknown>,
  before: DeskState = usual,
): Desk {
  const { zoom, middle, crop, activeMask, maskTool } = usual;
  const view = createStore({ ...before, zoom, middle, crop, activeMask, maskTool });
  const development = developPhoto(photo, keep);
  const edits = () => shownEdits(development.get()) ?? {};
  const closeCrop = (apply: boolean) => {
    const work = view.get().crop;
    view.patch({ crop: null });
    if (!apply || !work) return;
    const next = isCropped(work.crop) ? work.crop : undefined;
    development.edit((own) => ({ ...own, crop: next }));
  };
  const noMask = { activeMask: null, maskTool: null, overlay: false };
  return {
    photo,
    view,
    development,
    edits,
    openCrop: () => {
      if (view.get().crop) return;
      view.patch({ ...noMask, split: null, crop: { crop: edits().crop ?? identityCrop, aspect: "free" } });
    },
    closeCrop,
    startMask: (kind) => {
      closeCrop(true);
      view.patch({ ...noMask, maskTool: kind });
    },
    endMask: () => view.patch(noMask),
    saveMask: (mask) =>
      development.edit((own) => {
        const others = (own.adjustments?.locals ?? []).filter(({ id }) => id !== mask.id);
        return { ...own, adjustments: { ...own.adjustments, locals: [...others, mask] } };
      }),
    removeMask: () => {
      const { activeMask } = view.get();
      development.edit((own) => {
        const locals = own.adjustments?.locals?.filter(({ id }) => id !== activeMask) ?? [];
        return { ...own, adjustments: { ...own.adjustments, locals } };
      });
      view.patch(noMask);
    },
    newMask: (kind) => ({
      ...newLocal(edits().adjustments?.locals ?? [], kind),
      adj: { exposure: kind === "linear" ? -25 : 20 },
    }),
    toggleSplit: () => view.patch({ split: view.get().split === null ? 0.5 : null }),
    toggleZoom: () => view.patch({ zoom: view.get().zoom === "fit" ? "1:1" : "fit" }),
    reset: () => {
      development.edit(() => ({}));
      notify("Back to the original — Undo or History brings your edits back.");
    },
  };
}

export const DeskContext = createContext<Desk | null>(null);

export function useDesk(): Desk {
  const desk = useContext(DeskContext);
  if (!desk) throw new Error("This component belongs inside Develop.");
  return desk;
}

/** Draws the component again only when the picked value changes. */
export const useDeskState = <Slice>(pick: (state: DeskState) => Slice): Slice =>
  useSlice(useDesk().view, pick);

export const useEdits = (): PhotoEdits | undefined => useSlice(useDesk().development, shownEdits);

/** A brush mask takes further strokes for as long as it is the active one. */
export const paintedMask = ({ maskTool, activeMask }: DeskState, edits: PhotoEdits | undefined) => {
  const active = edits?.adjustments?.locals?.find(({ id }) => id === activeMask);
  return { active, isPainting: maskTool === "brush" || (!maskTool && active?.kind === "brush") };
};
