import { useMemo } from "react";
import { createRoot } from "react-dom/client";
import { newSession } from "../canvas/editor/session.ts";
import { normalizeDesign } from "../design/normalize-design.ts";
import { notify, Overlays } from "../kit/index.ts";
import { EditorWorkspace } from "../workspace/editor-workspace.tsx";
import "../kit/tokens.css";
import { startText } from "../render/text/start.ts";
import "./page.css";

const nothing = () => undefined;

function Studio() {
  const initial = useMemo(() => normalizeDesign(null), []);
  const session = useMemo(() => newSession(), []);
  return (
    <>
      <EditorWorkspace
        initial={initial}
        title="Untitled design"
        projectID=""
        status="New design"
        notify={(text) => notify(text)}
        onChange={nothing}
        onSaveNow={nothing}
        onSaveFile={nothing}
        onSaveVersion={async () => undefined}
        onSaveTemplate={async () => undefined}
        onOpenDesign={nothing}
        desktop={{
          platform: "linux",
          session,
          nativeMenus: false,
          handle: null,
          appCommands: [],
          onMenus: nothing,
          openSettings: nothing,
          importDesign: nothing,
          newDesign: nothing,
          openDesign: nothing,
          closeDesign: nothing,
          saveCopy: async () => false,
        }}
      />
      <Overlays />
    </>
  );
}

void startText();
createRoot(document.getElementById("root")!).render(<Studio />);
