import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { BarTitle } from "../../canvas/tools/bar-parts.tsx";
import type { ScopeBar } from "../../canvas/tools/scope-bars.ts";
import { layerDisplayName } from "../../design/design-summary.ts";
import { Button } from "../../kit/index.ts";
import { finishSmartObject } from "../commands/smart-object.ts";

export const groupBar: ScopeBar = { id: "group", shows: (state) => state.scope !== null, Bar: GroupBar };

export const repositionBar: ScopeBar = {
  id: "reposition",
  shows: (state) => state.cropID !== null,
  Bar: RepositionBar,
};

/** While the artboard is shown whose picture a smart object is */
export const smartObjectBar: ScopeBar = {
  id: "smart-object",
  shows: ({ smartEdit, sel }) => smartEdit !== null && smartEdit.contents === sel.boardID,
  Bar: SmartObjectBar,
};

function SmartObjectBar() {
  const editor = useEditor();
  return (
    <div className="vemble-editing">
      <BarTitle icon="artboard">Editing a smart object — changes show everywhere it's used</BarTitle>
      <Button kind="primary" onClick={() => finishSmartObject(editor)}>
        Done
      </Button>
    </div>
  );
}

function GroupBar() {
  const editor = useEditor();
  const scope = useEditorState((state) => state.scope);
  const name = useEditorState((state) => {
    const group = activeBoard(state).layers.find((layer) => layer.id === scope);
    return group ? layerDisplayName(group, state.doc.assets) : "Group";
  });
  const leave = () => {
    editor.setScope(null);
    if (scope) editor.setSel({ boardID: editor.state.get().sel.boardID, ids: [scope], board: false });
  };
  return (
    <div className="vemble-editing">
      <BarTitle icon="folder">{`Inside “${name}”`}</BarTitle>
      <Button kind="quiet" onClick={leave}>
        Done
      </Button>
    </div>
  );
}

function RepositionBar() {
  const editor = useEditor();
  return (
    <div className="vemble-editing">
      <BarTitle icon="crop">Drag the picture to reposition it · zoom in the Design panel</BarTitle>
      <Button kind="quiet" onClick={() => editor.setCropID(null)}>
        Done
      </Button>
    </div>
  );
}
