import { type CSSProperties, type PointerEvent, useRef, useState } from "react";
import { KivoLibrary } from "../bins/kivo-library.tsx";
import { useKivo } from "../editor/context.ts";
import { ClipInspector } from "../inspector/clip-inspector.tsx";
import { KivoTimeline } from "../timeline/kivo-timeline.tsx";
import { Viewer } from "../viewer/viewer.tsx";
import { PartGuard } from "./part-guard.tsx";
import "./edit-page.css";

/** The top row's share of the height, and the widths of library and inspector; usual sizes are the styles'. */
interface Splits {
  readonly top?: number;
  readonly left?: number;
  readonly right?: number;
}

const limits = { top: [0.25, 0.8], left: [220, 520], right: [260, 560] } as const;

/** Library, picture and inspector above the timeline; the lines between them can be dragged. */
export function EditPage() {
  const { player } = useKivo();
  const [splits, setSplits] = useState<Splits>({});
  const page = useRef<HTMLElement>(null);

  const drag = (side: keyof Splits) => ({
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
      setSplits((old) => ({ ...old, [side]: Math.min(most, Math.max(least, places[side])) }));
    },
    onLostPointerCapture: () => player.invalidate(),
    onDoubleClick: () => setSplits((old) => ({ ...old, [side]: undefined })),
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
