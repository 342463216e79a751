import { listenToKeys, pressCommandKey } from "../../../commands/keys/keyboard.ts";
import { sceneCommands } from "./commands.ts";
import type { EditorContext } from "./context.ts";

/** Other keys that mean the same */
const alike: Readonly<Record<string, string>> = { Delete: "Backspace", "Mod+Y": "Mod+Shift+Z" };

/** Keys while the scene is in front; fields and open dialogs keep theirs, and so does a hand that flies. */
export const listenToSceneKeys = (editor: EditorContext, openShortcuts: () => void): (() => void) =>
  listenToKeys(sceneCommands, editor, {
    hears: () => true,
    openShortcuts,
    press(event, chord) {
      if (editor.tool.get()?.key?.(chord)) {
        event.preventDefault();
        editor.redraw();
        return;
      }
      if (chord === "Escape") return leaveStep(editor);
      pressCommandKey(sceneCommands, editor, event, alike[chord] ?? chord);
    },
  });

/** Out of the tool, then out of the camera, then out of the selection */
function leaveStep({ state, setTool, select }: EditorContext): void {
  const { tool, looking } = state.get();
  if (tool) setTool(undefined);
  else if (looking) state.patch({ looking: undefined });
  else select([]);
}
