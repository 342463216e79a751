import { Button } from "../../../../kit/index.ts";
import { addSceneObjects } from "../../../model/operations/add.ts";
import { newSceneObject } from "../../../model/records/index.ts";
import { useEditor } from "../context.ts";
export function LeftPanel() {
  const editor = useEditor();
  return (
    <aside className="bv-left">
      <Button
        onClick={() => {
          const object = newSceneObject("Chair", "bv.starter.chair", "furniture");
          editor.change((scene) => addSceneObjects(scene, [object]));
          editor.select([{ kind: "object", id: object.id }]);
        }}
      >
        Chair
      </Button>
    </aside>
  );
}
