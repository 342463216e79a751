import { PanelSection } from "../../../../kit/index.ts";
import type { Brush } from "../../../model/land/sculpt.ts";
import { updateSceneObject } from "../../../model/operations/items.ts";
import type { SceneObject, SelectionRef } from "../../../model/records/index.ts";
import { changeLand } from "../adding/onto-land.ts";
import { useEditor, useEditorState, useScene } from "../context.ts";

const brushes: readonly Brush[] = ["raise", "lower", "smooth", "flatten", "roughen"];

/** Brushes for the selected landscape */
export function SculptSection({ item }: { readonly item: SelectionRef }) {
  const editor = useEditor();
  const { setTool, change } = editor;
  const tool = useEditorState((state) => state.tool);
  const [isLand, isSculpted] = useScene(({ objects }) => {
    const terrain = objects.find(({ id }) => id === item.id)?.terrain;
    return [Boolean(terrain), Boolean(terrain?.sculpt)] as const;
  });
  const own = `sculpt:${item.id}:`;
  if (!isLand) return null;
  const clear = (object: SceneObject): SceneObject =>
    object.terrain ? { ...object, terrain: { ...object.terrain, sculpt: undefined } } : object;
  return (
    <PanelSection title="Sculpt" id="brontivo-sculpt" defaultOpen={isSculpted} fresh>
      <div className="bv-acts" data-arrows>
        {brushes.map((brush) => (
          <button
            key={brush}
            type="button"
            aria-pressed={tool === own + brush}
            onClick={() => setTool(tool === own + brush ? undefined : own + brush)}
          >
            {brush[0]!.toUpperCase() + brush.slice(1)}
          </button>
        ))}
      </div>
      <p className="bv-note">
        {tool?.startsWith(own)
          ? "Drag on the landscape. [ and ] change the brush size."
          : "Pick a brush, then paint on the landscape."}
      </p>
      {isSculpted && (
        <div className="bv-acts">
          <button
            type="button"
            onClick={() =>
              changeLand(editor, () =>
                change((scene) => updateSceneObject(scene, item.id, clear), "Clear sculpting"),
              )
            }
          >
            Clear sculpting
          </button>
        </div>
      )}
    </PanelSection>
  );
}
