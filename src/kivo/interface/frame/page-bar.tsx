/*
 * Draws the bar under the page: clip count and length of the film, a tab for each page, and how
 * much is selected. The tab shown comes from the editor's state, and choosing another runs that
 * page's command instead of setting anything here.
 */
import { counted } from "../../../base/counted.ts";
import { keysText } from "../../../base/platform.ts";
import { useShortcuts } from "../../../commands/use-command.ts";
import { Icon, Tabs } from "../../../kit/index.ts";
import { timelineEnd } from "../../model/records/project.ts";
import { formatTimecode } from "../../model/timecode.ts";
import { kivoCommands } from "../commands/kivo-commands.ts";
import { showPage } from "../commands/view-menu.ts";
import { useEditorState, useKivo, useProject } from "../editor/context.ts";
import { pageIDs, pages } from "./pages.ts";
import "./page-bar.css";

export function PageBar() {
  const editor = useKivo();
  const film = useProject(
    (project) =>
      `${counted(project.clips.length, "clip")} · ${formatTimecode(timelineEnd(project), project.fps)}`,
  );
  // At 0 the comparison below gives false, which React doesn't draw; the bare number would show as
  // 0.
  const selected = useEditorState(({ selection }) => selection.size);
  const shown = useEditorState(({ page }) => page);
  // A command may have no keys, and its tab then gets an empty text.
  const keysOf = useShortcuts(kivoCommands, editor);
  return (
    <footer className="kv-page-bar">
      <small>{film}</small>
      <Tabs
        label="Pages"
        value={shown}
        options={pageIDs.map((id) => ({
          value: id,
          label: (
            <>
              <Icon name={pages[id].icon} size={16} />
              {showPage[id].label}
              <small>{keysText(keysOf(showPage[id]) ?? "")}</small>
            </>
          ),
        }))}
        onChange={(id) => void showPage[id].run(editor)}
      />
      <small>{selected > 0 && `${selected} selected`}</small>
    </footer>
  );
}
