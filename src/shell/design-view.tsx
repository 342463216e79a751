import { startText } from "../render/text/start.ts";
import { EditorWorkspace } from "../workspace/editor-workspace.tsx";
import { editorInputs } from "./editor-inputs.ts";
import type { DesignTab } from "./tabs/design-tab.ts";

void startText();

/** The workspace of one open design */
export const DesignView = ({ tab }: { readonly tab: DesignTab }) => (
  <EditorWorkspace {...editorInputs(tab)} />
);
