import { useLayoutEffect, useRef } from "react";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { CanvasViewport } from "../../canvas/viewport.tsx";
import { ContextMenu } from "./context-menu.tsx";
import { Rulers } from "./rulers.tsx";
import { ScopeLine } from "./scope-line.tsx";
import { StatusLine } from "./status-line.tsx";

/** The board with its bars and rulers lying over its edges. */
export function Stage() {
  const editor = useEditor();
  const free = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const measure = () => {
      const { offsetLeft: x, offsetTop: y, offsetWidth: w, offsetHeight: h } = free.current!;
      editor.patch({ stage: { x, y, w, h, mounted: true } });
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
      <ContextMenu />
    </section>
  );
}
