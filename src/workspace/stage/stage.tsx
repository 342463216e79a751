import { useLayoutEffect, useRef } from "react";
import { interfaceScale } from "../../bridge/interface-scale.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { CanvasViewport } from "../../canvas/viewport.tsx";
import { zoomAt } from "../../design/geometry.ts";
import { ContextMenu } from "./context-menu.tsx";
import { RecordingChip } from "./recording-chip.tsx";
import { Rulers } from "./rulers.tsx";
import { ScopeLine } from "./scope-line.tsx";
import { StatusLine } from "./status-line.tsx";

/** The board with its bars and rulers lying over its edges. */
export function Stage() {
  const editor = useEditor();
  const free = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    let scale = interfaceScale();
    /** How the board was zoomed in the interface size before, and is since */
    let before = { scale, zoom: 0, since: 0 };
    const measure = () => {
      const { offsetLeft: x, offsetTop: y, offsetWidth: w, offsetHeight: h } = free.current!;
      const { stage, view } = editor.state.get();
      // What is in the middle stays there when a panel opens or the window grows. Each middle is rounded by itself, so
      // that the way back leads to the same pixel.
      const middle = { x: Math.round(x + w / 2), y: Math.round(y + h / 2) };
      const moved = stage.mounted && {
        x: view.x + middle.x - Math.round(stage.x + stage.w / 2),
        y: view.y + middle.y - Math.round(stage.y + stage.h / 2),
      };
      editor.patch({ stage: { x, y, w, h, mounted: true }, view: { ...view, ...moved } });
      const next = interfaceScale();
      if (scale === next) return;
      // In a larger interface the same part of the board is seen: a page that was whole stays whole. The way back
      // leads to where it began.
      const { zoom } = view;
      const returns = next === before.scale && zoom === before.since;
      const fitting = returns ? before.zoom : zoom * Math.min(w / stage.w, h / stage.h);
      editor.setView((now) => zoomAt(now, middle, fitting));
      before = { scale, zoom, since: editor.state.get().view.zoom };
      scale = next;
    };
    const observer = new ResizeObserver(measure);
    observer.observe(free.current!);
    measure();
    return () => observer.disconnect();
  }, [editor]);
  const rulers = useEditorState((state) => state.options.rulers);
  return (
    <section className={`vemble-stage ${rulers ? "with-rulers" : ""}`}>
      <CanvasViewport />
      <div ref={free} className="vemble-stage-free" />
      {rulers && <Rulers />}
      <ScopeLine />
      <StatusLine />
      <RecordingChip />
      <ContextMenu />
    </section>
  );
}
