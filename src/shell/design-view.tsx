import { useEffect, useState } from "react";
import { injectWebFonts } from "../render/text/fonts/faces.ts";
import { startText } from "../render/text/start.ts";
import { EditorWorkspace } from "../workspace/editor-workspace.tsx";
import { editorInputs } from "./editor-inputs.ts";
import type { DesignTab } from "./tabs/design-tab.ts";

let haveFonts = false;

/** Two thousand faces take 11 MB, so they wait for the first design, and it for them: no text shows in another font. */
async function startFonts(): Promise<void> {
  startText().catch(console.error);
  await injectWebFonts().catch(() => undefined);
  haveFonts = true;
}

/** The workspace of one open design */
export function DesignView({ tab }: { readonly tab: DesignTab }) {
  const [isReady, setReady] = useState(haveFonts);
  // After suspending, React may build the workspace twice, and the second takes over a view that was never fitted.
  useEffect(() => {
    if (!isReady) void startFonts().then(() => setReady(true));
  }, [isReady]);
  return isReady && <EditorWorkspace {...editorInputs(tab)} />;
}
