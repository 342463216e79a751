import { Icon } from "../../../kit/index.ts";
import { timelineEnd } from "../../model/records/project.ts";
import { formatTimecode } from "../../model/timecode.ts";
import { useKeysOf } from "../commands/command-button.tsx";
import { showPage } from "../commands/view-menu.ts";
import { type PageID, useEditorState, useKivo, useProject } from "../editor/context.ts";
import { pageIDs, pages } from "./pages.ts";
import "./page-bar.css";

export function PageBar() {
  const film = useProject(
    (project) => `${project.clips.length} clips · ${formatTimecode(timelineEnd(project), project.fps)}`,
  );
  const selected = useEditorState(({ selection }) => selection.size);
  return (
    <footer className="kv-page-bar">
      <small>{film}</small>
      <div role="tablist" aria-label="Pages">
        {pageIDs.map((id) => (
          <PageTab key={id} id={id} />
        ))}
      </div>
      <small>{selected > 0 && `${selected} selected`}</small>
    </footer>
  );
}

function PageTab({ id }: { readonly id: PageID }) {
  const editor = useKivo();
  const command = showPage[id];
  const isShown = useEditorState(({ page }) => page === id);
  const keys = useKeysOf(command);
  return (
    <button type="button" role="tab" aria-selected={isShown} onClick={() => void command.run(editor)}>
      <Icon name={pages[id].icon} size={16} />
      {command.label}
      {keys && <small>{keys}</small>}
    </button>
  );
}
