import { useEffect, useState } from "react";
import { EditorWorkspace } from "../workspace/editor-workspace.tsx";
import { haveDesignFonts, startDesignFonts } from "./design-fonts.ts";
import { editorInputs } from "./editor-inputs.ts";
import type { DesignTab } from "./tabs/design-tab.ts";

/** The workspace of one open design */
export function DesignView({ tab }: { readonly tab: DesignTab }) {
  const [isReady, setReady] = useState(haveDesignFonts);
  // After suspending, React may build the workspace twice, and the second takes over a view that was never fitted.
  useEffect(() => {
    if (!isReady) void startDesignFonts().then(() => setReady(true));
  }, [isReady]);
  return isReady && <EditorWorkspace {...editorInputs(tab)} />;
}
