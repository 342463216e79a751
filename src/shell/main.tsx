import { useMemo } from "react";
import { createRoot } from "react-dom/client";
import { createEditor } from "../canvas/editor/editor.ts";
import { newSession } from "../canvas/editor/session.ts";
import { EditorContext } from "../canvas/editor/use-editor.ts";
import { CanvasViewport } from "../canvas/viewport.tsx";
import { normalizeDesign } from "../design/normalize-design.ts";
import "../kit/tokens.css";
import "./page.css";

function Studio() {
  const editor = useMemo(
    () => createEditor({ initial: normalizeDesign(null), session: newSession(), notify: console.info }),
    [],
  );
  return (
    <EditorContext.Provider value={editor}>
      <CanvasViewport />
    </EditorContext.Provider>
  );
}

createRoot(document.getElementById("root")!).render(<Studio />);
