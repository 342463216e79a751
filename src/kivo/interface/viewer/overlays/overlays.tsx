import { type ReactNode, useEffect, useState } from "react";
import type { ReadableStore } from "../../../../base/store.ts";
import { useSlice } from "../../../../kit/index.ts";
import type { Size } from "../../../engine/geometry/layer-geometry.ts";
import type { PlayerStats } from "../../../engine/player/player.ts";
import { isThereAt } from "../../../model/operations/edges.ts";
import type { KivoClip } from "../../../model/records/clip.ts";
import { isOpen } from "../../commands/reach.ts";
import { useEditorState, useKivo, usePlayhead, useProject, useSelectedClip } from "../../editor/context.ts";
import { useClipToGrade } from "../../editor/graded-clip.ts";
import { EyedropperLayer } from "./eyedropper-layer.tsx";
import { placeLayer } from "./layer-place.ts";
import { MaskOverlay } from "./mask-overlay.tsx";
import type { Centred, OverlayProps } from "./overlay-props.ts";
import "./overlays.css";
import { pressPicture, writeWords } from "./press-picture.ts";
import { TransformOverlay } from "./transform-overlay.tsx";
import { WindowOverlay } from "./window-overlay.tsx";

interface OverlaysProps {
  readonly box: Size;
  readonly compact: boolean;
  /** Tells when a picture was drawn. */
  readonly stats: ReadableStore<PlayerStats>;
}

/** What lies over the picture, for the hand: one thing at a time */
export function Overlays({ box, compact, stats }: OverlaysProps) {
  const editor = useKivo();
  const chosen = useSelectedClip();
  const isFree = useProject((project) => chosen !== undefined && isOpen(project, chosen));
  const selected = isFree ? chosen : undefined;
  const graded = useClipToGrade();
  // Beside the tools that grade, it is theirs, selected or not.
  const clip = compact ? graded : selected;
  const editedMask = useEditorState((state) => state.editedMask);
  const eyedropper = useEditorState((state) => state.eyedropper);
  const node = useEditorState((state) => (state.editsWindow ? state.selectedNode : null));
  const mask = clip?.masks.find(({ id }) => id === editedMask);
  const [[across, down], showCentred] = useState<Centred>([false, false]);
  useEndWithClip(clip?.id, editedMask !== null && !mask);

  if (eyedropper) return <EyedropperLayer pick={eyedropper} />;
  const sheet = (children: ReactNode = null) => (
    <svg
      className={`kv-overlay ${compact ? "compact" : ""}`}
      aria-hidden="true"
      onPointerDown={compact || mask ? undefined : (event) => pressPicture(editor, event, box, showCentred)}
      onDoubleClick={compact || mask ? undefined : () => writeWords(editor)}
    >
      <rect className="ground" width="100%" height="100%" />
      {across && <line className="guide" x1="50%" x2="50%" y2="100%" />}
      {down && <line className="guide" y1="50%" y2="50%" x2="100%" />}
      {children}
    </svg>
  );
  if (!clip || clip.kind === "audio") return sheet();
  const window = clip.grade?.nodes.find(({ id }) => id === node);
  const withPlace = (children: (props: OverlayProps) => ReactNode) =>
    sheet(
      <AtPlayhead clip={clip} box={box} stats={stats}>
        {children}
      </AtPlayhead>,
    );
  if (mask) return withPlace((props) => <MaskOverlay {...props} mask={mask} />);
  if (compact) return window ? withPlace((props) => <WindowOverlay {...props} node={window} />) : null;
  // What moves a camera or an adjustment isn't seen as a layer.
  if (clip.kind === "camera" || clip.kind === "adjustment") return sheet();
  return withPlace((props) => <TransformOverlay {...props} showCentred={showCentred} />);
}

/** What is picked or drawn for a clip ends with it: another one would be hidden from the hand. */
function useEndWithClip(clip: string | undefined, isMaskLost: boolean): void {
  const { state } = useKivo();
  useEffect(() => {
    if (isMaskLost) state.patch({ editedMask: null });
  }, [state, isMaskLost]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: it ends when the clip changes
  useEffect(() => () => state.patch({ eyedropper: null }), [state, clip]);
}

interface AtPlayheadProps {
  readonly clip: KivoClip;
  readonly box: Size;
  readonly stats: ReadableStore<PlayerStats>;
  readonly children: (props: OverlayProps) => ReactNode;
}

/** Drawn anew with every frame, as the clip moves */
function AtPlayhead({ clip, box, stats, children }: AtPlayheadProps) {
  const { player } = useKivo();
  const project = useProject((film) => film);
  const frame = usePlayhead((now) => now);
  // Texts and shapes have the size that they were last drawn in.
  useSlice(stats, () => {
    const { w, h, held } = player.sources.rasterSize(clip.id) ?? {};
    return [w, h, held?.x, held?.y, held?.w, held?.h];
  });
  if (!isThereAt(clip, frame)) return null;
  const raster = player.sources.rasterSize(clip.id);
  return children({ clip, box, frame, place: placeLayer(project, clip, frame, raster, box) });
}
