/*
 * Shows one photo with its toolbar, stage, lists and panel, all working on a desk that is handed
 * down by context. A new photo id makes a new desk, which takes over part of the old one's view
 * state; the old desk then applies an open crop and writes what is waiting. Edits go from the
 * controls to the desk's development and from there to onEdits or the library. Edits that change
 * on the record from outside come in through development.take.
 */
import { type ReactNode, useEffect, useMemo, useRef, useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { writeBeforeClosing } from "../../base/waiting-writes.ts";
import { useEditTarget } from "../../commands/edit-target.ts";
import { createLayer } from "../../design/layer-factory.ts";
import { leadToSection, notify, PanelSection, useEscape, useFinishBeforePress } from "../../kit/index.ts";
import { ColourMixerAndCurves } from "../../panels/photo/colour-mixer.tsx";
import { PhotoStudio } from "../../panels/photo/photo-studio.tsx";
import type { StudioHost } from "../../panels/photo/studio-photo.ts";
import type { PhotoEdits } from "../../photo/edits/photo-edits.ts";
import type { SyncGroupID } from "../../photo/edits/sync-groups.ts";
import { updateLibraryPhotos } from "../../photo/library/library-store.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { ImageCache } from "../../render/image-cache.ts";
import { DevelopBar } from "./bars.tsx";
import { createDesk, type Desk, DeskContext, useDesk, useDeskState, useEdits } from "./desk.ts";
import { useDevelopKeys } from "./keys.ts";
import { SideLists } from "./side-lists.tsx";
import { DevelopStage } from "./stage.tsx";
import { SyncSheet } from "./sync-sheet.tsx";
import { type DevelopPicture, useDevelopPicture } from "./use-picture.ts";
import "./develop.css";

export interface DevelopViewProps {
  readonly photo: PhotoRecord;
  /** All that are in view, in their order */
  readonly photos?: readonly PhotoRecord[];
  /** Stores what was done to a photo; without it the library does. */
  readonly onEdits?: (id: string, edits: PhotoEdits | undefined) => Promise<unknown>;
  /** How many other photos are selected, and what gives them this photo's edits */
  readonly others?: number;
  /**
   * Without it the toolbar is told of no other photos, so it offers no Sync.
   */
  readonly onSync?: (edits: PhotoEdits | undefined, groups: readonly SyncGroupID[]) => void;
  /** Under the photo: the filmstrip */
  readonly children?: ReactNode;
}

const storeEdits = (id: string, edits: PhotoEdits | undefined) => updateLibraryPhotos([id], { edits });

/** Develops one photo of the library, large and step by step. Its file never changes. */
export function DevelopView(props: DevelopViewProps) {
  const { photo, photos = [photo], onEdits = storeEdits, others = 0, onSync, children } = props;
  // Made once and kept from photo to photo, for as long as the view is mounted.
  const [images] = useState(() => new ImageCache());
  // The desk outlives many renders, while onEdits may be a new function in each. Going through the
  // ref, a late write still calls the latest one.
  const keep = useRef(onEdits);
  keep.current = onEdits;
  const before = useRef<Desk>(undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a desk for each photo, whatever becomes of its record
  const desk = useMemo(() => {
    // The id is bound here, so a write that comes after the change of photos still goes to the
    // photo it belongs to. The last desk's view state hands on such things as the tab, split and
    // brush size; zoom, crop and masks start anew.
    before.current = createDesk(photo, (edits) => keep.current(photo.id, edits), before.current?.view.get());
    return before.current;
  }, [photo.id]);
  useEffect(() => {
    // The order matters: closing the crop makes an edit, and flush then has it to write.
    const leave = () => {
      desk.closeCrop(true);
      return desk.development.flush();
    };
    // The same steps are needed when the app closes, where no cleanup may run. The cleanup below
    // takes them off the list first.
    const stop = writeBeforeClosing(leave);
    return () => {
      stop();
      // A cleanup can't be waited for, so a failed write has to be told as a notice.
      leave().catch((error) => notify(errorText(error, "These edits couldn't be stored."), "error"));
    };
  }, [desk]);
  // The desk is made anew only for another id, so new edits on the same photo, as from a sidecar,
  // have to be handed to it here.
  useEffect(() => desk.development.take(photo.edits), [desk, photo.edits]);
  const shown = useDevelopPicture(photo, photos, images);
  const [syncing, setSyncing] = useState(false);
  const root = useRef<HTMLDivElement>(null);
  useDevelopKeys(desk, root);
  // A number still being typed is taken before a press elsewhere acts, so a mask or crop drag
  // starts from it.
  useFinishBeforePress(root);
  // Stays the same object until the desk changes, when undo and redo have to act on the other
  // photo.
  const target = useMemo(
    () => ({ inDialog: true, undo: desk.development.undo, redo: desk.development.redo }),
    [desk],
  );
  useEditTarget(target);
  return (
    <DeskContext value={desk}>
      <div className="develop" ref={root}>
        <EscapeSteps root={root} />
        <SideLists picture={shown.picture} />
        <section className="develop-room" aria-label="Photo">
          <DevelopBar others={onSync ? others : 0} onSync={() => setSyncing(true)} />
          <DevelopStage images={images} shown={shown} />
        </section>
        {children}
        <DevelopPanel key={photo.id} shown={shown} />
      </div>
      {syncing && (
        <SyncSheet
          others={others}
          onSync={(groups) => onSync?.(desk.edits(), groups)}
          onClose={() => setSyncing(false)}
        />
      )}
    </DeskContext>
  );
}

/** The crop ends first, then the mask; only then does Escape leave Develop. */
function EscapeSteps({ root }: { readonly root: { readonly current: HTMLElement | null } }) {
  // Needs the context that DevelopView provides, so this can't be done in DevelopView itself.
  const desk = useDesk();
  const isCropping = useDeskState(({ crop }) => crop !== null);
  const isMasking = useDeskState(({ maskTool, activeMask }) => Boolean(maskTool || activeMask));
  // One thing ends per press, the crop without being applied. With null there is nothing here for
  // Escape to end.
  useEscape(root, isCropping ? () => desk.closeCrop(false) : isMasking ? desk.endMask : null);
  return null;
}

function DevelopPanel({ shown }: { readonly shown: DevelopPicture }) {
  const desk = useDesk();
  const edits = useEdits();
  const activeLocal = useDeskState((state) => state.activeMask);
  // Serves as the key of the curves section: counting up mounts it afresh, after leadToSection has
  // been called.
  const [curves, setCurves] = useState(0);
  const host = useMemo(
    () =>
      createHost(desk, () => {
        leadToSection("photo-mixer", "photo-curves", "develop-curves");
        setCurves((count) => count + 1);
      }),
    [desk],
  );
  // The panel gets the edits without the crop, which is set on the stage and in the crop toolbar.
  const { crop: _, ...look } = edits ?? {};
  const photo = { ...look, picture: shown.picture, width: desk.photo.width, activeLocal };
  return (
    <aside className="develop-panel vm3-scroller" aria-label="Develop">
      <PhotoStudio photo={photo} host={host} />
      <PanelSection key={curves} id="develop-curves" title="Tone curve & colour mixer" defaultOpen={false}>
        <ColourMixerAndCurves
          hsl={edits?.adjustments?.hsl}
          curves={edits?.adjustments?.curves}
          onEdit={(change) =>
            desk.development.edit((own) => ({ ...own, adjustments: change(own.adjustments) }))
          }
          {...desk.development.gesture}
        />
      </PanelSection>
    </aside>
  );
}

/**
 * Joins the photo panel to the desk. The panel knows nothing of the crop, so what it changes
 * passes through here to keep the crop as it was.
 */
function createHost(
  { photo, view, development, edits, startMask, endMask }: Desk,
  openCurves: () => void,
): StudioHost {
  return {
    gesture: development.gesture,
    edit: (change) =>
      development.edit((own) => {
        // The crop is taken out before the change and put back after it, so a change that returns
        // a whole new look can't drop it.
        const { crop, ...look } = own;
        return { ...change(look), crop };
      }),
    layer: () => {
      const { crop: _, ...look } = edits();
      return createLayer("image", { name: photo.name, ...look });
    },
    // Replaces both, even where the pasted edits lack one: without filters in them, the photo's
    // own filters go. The crop stays.
    paste: ({ adjustments, filters }) => {
      development.edit(({ crop }) => ({ adjustments, filters, crop }));
      notify("Edits pasted.");
    },
    // Choosing a mask puts the drawing tool away, and paintedMask then goes by the mask's kind.
    // Choosing none also hides the overlay, through endMask.
    chooseLocal: (local) => (local ? view.patch({ activeMask: local.id, maskTool: null }) : endMask()),
    startLocal: startMask,
    // The same flag that the toolbar's Original button holds down.
    showOriginal: (original) => view.patch({ original }),
    openCurves,
  };
}
