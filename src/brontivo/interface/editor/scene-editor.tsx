/*
 * Puts the parts of the editor on the page and ties the editor to what lies around it: keys, the
 * menus of the window and the clock of the film. The parts are wrapped in EditorScope, which gives
 * them the editor. Playback is tied to the editor for as long as this is mounted, while keys and
 * menu steps reach it only when its tab is in front.
 */
import { useEffect, useMemo, useState } from "react";
import { useEditTarget } from "../../../commands/edit-target.ts";
import { KeyboardShortcuts } from "../../../commands/keys/keyboard-shortcuts.tsx";
import { selectAll } from "./actions.ts";
import { redo, sceneCommands, undo } from "./commands.ts";
import { EditorScope } from "./context.ts";
import type { LivingEditor } from "./create-editor.ts";
import { ExportSheet } from "./export/export-sheet.tsx";
import { SceneHeader } from "./header/scene-header.tsx";
import { InspectorPanel } from "./inspector/inspector-panel.tsx";
import { listenToSceneKeys } from "./keys.ts";
import { LeftPanel } from "./left/left-panel.tsx";
import { runPlayback } from "./playback.ts";
import { StageView } from "./stage/stage-view.tsx";
import { SceneTimeline } from "./timeline/scene-timeline.tsx";
import "./scene-editor.css";

export { dropSpareStage, warmStage } from "./stage/ready-stage.ts";

export interface SceneEditorProps {
  readonly editor: LivingEditor;
  /** Its tab is in front. */
  readonly active: boolean;
  readonly onLeave: () => unknown;
}

export function SceneEditor({ editor, active, onLeave }: SceneEditorProps) {
  const [showsShortcuts, setShowsShortcuts] = useState(false);
  // Stays the same object while the editor does, so a mere render gives useEditTarget no new
  // target.
  const steps = useMemo(
    () => ({
      undo: () => undo.run(editor),
      redo: () => redo.run(editor),
      selectAll: () => selectAll(editor),
    }),
    [editor],
  );
  // The menus of the window are home's; their Undo reaches the scene.
  useEditTarget(active ? steps : null);
  useEffect(() => runPlayback(editor), [editor]);
  useEffect(() => {
    // The call that ends the listening is the cleanup, so a tab that goes to the back lets go of
    // the keys before it stops its film below.
    if (active) return listenToSceneKeys(editor, () => setShowsShortcuts(true));
    editor.state.patch({ playing: false });
  }, [editor, active]);

  return (
    <EditorScope value={editor}>
      <main className="bv-editor">
        <SceneHeader onLeave={onLeave} />
        <LeftPanel />
        <StageView />
        <SceneTimeline />
        <InspectorPanel />
      </main>
      <ExportSheet />
      {showsShortcuts && (
        <KeyboardShortcuts set={sceneCommands} context={editor} onClose={() => setShowsShortcuts(false)} />
      )}
    </EditorScope>
  );
}
