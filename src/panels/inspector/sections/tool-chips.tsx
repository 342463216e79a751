import type { ToolID } from "../../../canvas/editor/tool-list.ts";
import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import { Button, type IconName } from "../../../kit/index.ts";

interface ToolChipsProps {
  readonly tools: readonly { readonly id: ToolID; readonly icon: IconName; readonly label: string }[];
}

/** Tools that belong to a section. Pressed again, they give way to the pointer. */
export function ToolChips({ tools }: ToolChipsProps) {
  const editor = useEditor();
  const current = useEditorState((state) => state.tool);
  return (
    <div className="vm3-chips wrap">
      {tools.map(({ id, icon, label }) => (
        <Button
          kind="quiet"
          key={id}
          icon={icon}
          className={id === current ? "active" : ""}
          aria-pressed={id === current}
          onClick={() => editor.setTool(id === current ? "select" : id)}
        >
          {label}
        </Button>
      ))}
    </div>
  );
}
