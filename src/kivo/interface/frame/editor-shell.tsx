/*
 * Ties the keys, media and playback of one open project to its tab and draws its frame. While the
 * tab is in front, one effect listens for keys and another looks after the media files; when it
 * goes behind, their cleanups take the listeners away and playback pauses. EditorScope hands the
 * editor to everything inside, so the parts read it from context instead of props.
 */
import { useEffect } from "react";
import { KeyboardShortcuts } from "../../../commands/keys/keyboard-shortcuts.tsx";
import { listenToKivoKeys } from "../commands/keys.ts";
import { kivoCommands } from "../commands/kivo-commands.ts";
import { EditorScope, useEditorState, useKivo } from "../editor/context.ts";
import type { LivingEditor } from "../editor/create-editor.ts";
import { followMedia } from "../project/find-media.ts";
import { FilmColourPicker } from "./film-colour-picker.tsx";
import { Header } from "./header.tsx";
import { PageBar } from "./page-bar.tsx";
import { pages } from "./pages.ts";
import { PartGuard } from "./part-guard.tsx";
import "./editor-shell.css";

export interface EditorShellProps {
  readonly editor: LivingEditor;
  /** Its tab is in front. */
  readonly active: boolean;
  readonly mac: boolean;
}

/** The frame around one open project: header, one of the four pages, and the bar that leads to them */
export function EditorShell({ editor, active, mac }: EditorShellProps) {
  useEffect(() => {
    if (!active) {
      // Hidden, it would still take all clicks and keys of the tab in front.
      if (document.fullscreenElement) void document.exitFullscreen();
      void editor.player.audio.audition(null);
      return editor.player.pause();
    }
    editor.player.invalidate();
    return listenToKivoKeys(editor);
  }, [editor, active]);
  useEffect(() => {
    if (!active) return;
    // A failure is only logged, and the next focus of the window tries again.
    const follow = () => void followMedia(editor).catch(console.error);
    // Switching tabs inside the window gives no focus event, so the first look is taken at once.
    follow();
    window.addEventListener("focus", follow);
    return () => window.removeEventListener("focus", follow);
  }, [editor, active]);
  return (
    <EditorScope value={editor}>
      <div className="kv-editor">
        <Header mac={mac} />
        <Page />
        <PageBar />
        <FilmColourPicker />
        <Shortcuts />
      </div>
    </EditorScope>
  );
}

function Page() {
  const id = useEditorState(({ page }) => page);
  const View = pages[id].view;
  // The key gives each page a guard of its own: after a failure on one page, going to another
  // starts with a guard that hasn't failed.
  return (
    <PartGuard key={id} name="This page">
      <View />
    </PartGuard>
  );
}

function Shortcuts() {
  const editor = useKivo();
  const isOpen = useEditorState(({ shortcuts }) => shortcuts);
  if (!isOpen) return null;
  return (
    <KeyboardShortcuts
      set={kivoCommands}
      context={editor}
      onClose={() => editor.state.patch({ shortcuts: false })}
    />
  );
}
