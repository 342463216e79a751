import { use } from "react";
import { injectWebFonts } from "../render/text/fonts/faces.ts";
import { startText } from "../render/text/start.ts";
import { EditorWorkspace } from "../workspace/editor-workspace.tsx";
import { editorInputs } from "./editor-inputs.ts";
import type { DesignTab } from "./tabs/design-tab.ts";

let fonts: Promise<unknown> | null = null;

/** Two thousand faces take 20 MB, so they wait for the first design, and it for them: no text shows in another font. */
function fontsForDesigns(): Promise<unknown> {
  if (!fonts) {
    startText().catch(console.error);
    fonts = injectWebFonts().catch(() => undefined);
  }
  return fonts;
}

/** The workspace of one open design */
export function DesignView({ tab }: { readonly tab: DesignTab }) {
  use(fontsForDesigns());
  return <EditorWorkspace {...editorInputs(tab)} />;
}
