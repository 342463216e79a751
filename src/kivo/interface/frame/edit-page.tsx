/*
 * Lays out the Edit page and lets its three dividers size the panels. A drag turns the pointer's
 * place into a share or a width, limits it and stores it in the editor's state; the page reads it
 * back from there and passes it to the styles as custom properties.
 */
import { type CSSProperties, useRef } from "react";
import { clamp } from "../../../base/maths.ts";
import { KivoLibrary } from "../bins/kivo-library.tsx";
import { type PanelSplits, useEditorState, useKivo } from "../editor/context.ts";
import { ClipInspector } from "../inspector/clip-inspector.tsx";
import { KivoTimeline } from "../timeline/kivo-timeline.tsx";
import { Viewer } from "../viewer/viewer.tsx";
import { Divider } from "./divider.tsx";
import { PartGuard } from "./part-guard.tsx";
import "./edit-page.css";

/**
 * `top` is a share of the page's height, `left` and `right` are widths in pixels.
 */
const limits = { top: [0.25, 0.8], left: [220, 520], right: [260, 560] } as const;

/**
 * The place within its limits as 0 to 100, for the divider's `value`: a left width of 370 gives
 * (370 − 220) / (520 − 220), so 50. Undefined stays undefined.
 */
const shareOf = (side: keyof PanelSplits, at: number | undefined): number | undefined => {
  const [least, most] = limits[side];
  return at === undefined ? at : Math.round(((at - least) / (most - least)) * 100);
};

/** Library, picture and inspector above the timeline; the lines between them can be dragged. */
export function EditPage() {
  const { player, state } = useKivo();
  const splits = useEditorState((now) => now.splits);
  const page = useRef<HTMLElement>(null);

  const place = (side: keyof PanelSplits, to: number | undefined) =>
    state.patch({ splits: { ...state.get().splits, [side]: to } });
  const divider = (side: keyof PanelSplits) => ({
    move(x: number, y: number) {
      const box = page.current!.getBoundingClientRect();
      // The pointer and the box are measured with the zoom in them, the stored widths without: at
      // a zoom of 1.25, 500 pixels from the left are stored as 400. For `top` it cancels out.
      const zoom = page.current!.currentCSSZoom;
      const places = {
        top: (y - box.top) / box.height,
        left: (x - box.left) / zoom,
        right: (box.right - x) / zoom,
      };
      const [least, most] = limits[side];
      place(side, clamp(places[side], least, most));
    },
    value: shareOf(side, splits[side]),
    reset: () => place(side, undefined),
    done: () => player.invalidate(),
  });

  // A side without a value sets no property, so the stylesheet decides its size; that is how
  // `reset` works.
  const style = {
    ...(splits.top && { "--top-share": `${splits.top * 100}%` }),
    ...(splits.left && { "--library": `${splits.left}px` }),
    ...(splits.right && { "--clip-inspector": `${splits.right}px` }),
  } as CSSProperties;

  return (
    <main className="kv-edit-page" style={style} ref={page}>
      <PartGuard name="The library">
        <KivoLibrary />
      </PartGuard>
      <PartGuard name="The picture">
        <Viewer />
      </PartGuard>
      <PartGuard name="The inspector">
        <ClipInspector />
      </PartGuard>
      <Divider className="left" label="Width of the library" {...divider("left")} />
      <Divider className="right" label="Width of the inspector" {...divider("right")} />
      <Divider className="across" label="Height of the timeline" across {...divider("top")} />
      <PartGuard name="The timeline">
        <KivoTimeline />
      </PartGuard>
    </main>
  );
}
