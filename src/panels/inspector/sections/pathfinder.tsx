import { activeBoard, selectedLayers } from "../../../canvas/editor/selectors.ts";
import { unlocked } from "../../../canvas/editor/unlocked.ts";
import { useEditor } from "../../../canvas/editor/use-editor.ts";
import { combineShapes } from "../../../design/operations/shapes.ts";
import type { Layer } from "../../../design/records/index.ts";
import { Button } from "../../../kit/index.ts";
import type { InspectorSection } from "../section.ts";

const combines = ({ kind }: Layer) => kind === "shape" || kind === "vector";

export const pathfinderSection: InspectorSection = {
  id: "pathfinder",
  title: "Pathfinder",
  shows: ({ layers }) => layers.filter(combines).length > 1,
  Body: Pathfinder,
};

const operations = [
  { id: "unite", title: "Unite", label: "Unite" },
  { id: "subtract", title: "Subtract front", label: "Subtract" },
  { id: "intersect", title: "Intersect", label: "Intersect" },
  { id: "exclude", title: "Exclude overlap", label: "Exclude" },
] as const;

/** Other selected layers take no part and stay. */
function Pathfinder() {
  const editor = useEditor();
  const combine = (operation: (typeof operations)[number]["id"]) => {
    const state = editor.state.get();
    const boardID = activeBoard(state).id;
    const ids = selectedLayers(state)
      .filter(combines)
      .map((layer) => layer.id);
    if (unlocked(editor, ids, "combine it").length < ids.length) return;
    const { doc, id, error } = combineShapes(state.doc, boardID, ids, operation);
    if (error) editor.notify(error);
    editor.commit(doc);
    if (id) editor.setSel({ boardID, ids: [id], board: false });
  };
  return (
    <div className="vm3-pathfinder">
      {operations.map(({ id, title, label }) => (
        <Button kind="quiet" key={id} icon={id} title={title} onClick={() => combine(id)}>
          {label}
        </Button>
      ))}
    </div>
  );
}
