import { type CSSProperties, type PointerEvent, useRef } from "react";
import { clamp } from "../../../base/maths.ts";
import { KivoLibrary } from "../bins/kivo-library.tsx";
import { type PanelSplits, useEditorState, useKivo } from "../editor/context.ts";
import { ClipInspector } from "../inspector/clip-inspector.tsx";
import { KivoTimeline } from "../timeline/kivo-timeline.tsx";
import { Viewer } from "../viewer/viewer.tsx";
import { PartGuard } from "./part-guard.tsx";
import "./edit-page.css";

const limits = { top: [0.25, 0.8], left: [220, 520], right: [260, 560] } as const;

/** Library, picture and inspector above the timeline; the lines between them can be dragged. */
export function EditPage() {
  const { player, state } = useKivo();
  const splits = useEditorState((now) => now.splits);
  const page = useRef<HTMLElement>(null);

  const move = (side: keyof PanelSplits, place: number | undefined) =>
    state.patch({ splits: { ...state.get().splits, [side]: place } });
  const drag = (side: keyof PanelSplits) => ({
    onPointerDown: (event: PointerEvent<HTMLElement>) => {
      if (event.button === 0) event.currentTarget.setPointerCapture(event.pointerId);
    },
    onPointerMove: (event: PointerEvent<HTMLElement>) => {
      if (!event.currentTarget.hasPointerCapture(event.pointerId)) return;
      const box = page.current!.getBoundingClientRect();
      const zoom = page.current!.currentCSSZoom;
      const places = {
        top: (event.clientY - box.top) / box.height,
        left: (event.clientX - box.left) / zoom,
        right: (box.right - event.clientX) / zoom,
      };
      const [least, most] = limits[side];
      move(side, clamp(places[side], least, most));
    },
    onLostPointerCapture: () => player.invalidate(),
    onDoubleClick: () => move(side, undefined),
  });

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
      <i className="split left" {...drag("left")} />
      <i className="split right" {...drag("right")} />
      <i className="split across" {...drag("top")} />
      <PartGuard name="The timeline">
        <KivoTimeline />
      </PartGuard>
    </main>
  );
}
