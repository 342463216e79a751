import { useEffect } from "react";
import { listenToKeys } from "../../../commands/keys/keyboard.ts";
import { kivoCommands } from "../commands/kivo-commands.ts";
import { EditorScope, type KivoEditor, useEditorState } from "../editor/context.ts";
import { Header } from "./header.tsx";
import { PageBar } from "./page-bar.tsx";
import { pages } from "./pages.ts";
import "./editor-shell.css";

export interface EditorShellProps {
  readonly editor: KivoEditor;
  /** Its tab is in front. */
  readonly active: boolean;
  readonly mac: boolean;
}

/** The frame around one open project: header, one of the four pages, and the bar that leads to them */
export function EditorShell({ editor, active, mac }: EditorShellProps) {
  useEffect(() => {
    if (!active) return editor.player.pause();
    editor.player.invalidate();
    return listenToKeys(kivoCommands, editor, { hears: () => true, openShortcuts: () => undefined });
  }, [editor, active]);
  return (
    <EditorScope value={editor}>
      <div className="kv-editor">
        <Header mac={mac} />
        <Page />
        <PageBar />
      </div>
    </EditorScope>
  );
}

function Page() {
  const View = pages[useEditorState(({ page }) => page)].view;
  return <View />;
}
