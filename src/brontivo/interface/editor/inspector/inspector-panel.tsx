import type { ReactNode } from "react";
import { Icon, type IconName, leaveByKey } from "../../../../kit/index.ts";
import { ColourPickerPopover } from "../../../../pickers/colour/colour-picker-popover.tsx";
import { editorPickerSwatches } from "../../../../pickers/colour/default-swatches.ts";
import { findStarterModel } from "../../../model/catalogs/models.ts";
import { findSceneItem, renameSceneItem, updateSceneItem } from "../../../model/operations/items.ts";
import {
  optionLabel,
  type SceneDocument,
  type SceneObject,
  type SelectionRef,
  speciesOptions,
} from "../../../model/records/index.ts";
import { useEditor, useEditorState, useScene, useSelected } from "../context.ts";
import { objectIcon } from "../left/outliner.tsx";
import { InspectorHeader } from "./inspector-header.tsx";
import { SceneTitle } from "./parts/scene-settings.tsx";
import { inspectorSections } from "./sections.ts";
import "./inspector-panel.css";

/** What the selected item is like; without one, the scene itself */
export function InspectorPanel() {
  const selected = useSelected();
  const isThere = useScene((scene) => Boolean(selected && findSceneItem(scene, selected)));
  const item = isThere ? selected : undefined;
  const colours = useScene(coloursOf);
  return (
    <aside className="bv-inspector" aria-label="Inspector">
      {!item ? (
        <SceneTitle />
      ) : item.kind === "note" ? (
        <NoteInspector item={item} />
      ) : (
        <ItemHeader item={item} />
      )}
      <div className="sections vm3-scroller" key={item?.id}>
        {inspectorSections
          .filter(({ fits }) => fits(item))
          .map(({ id, Section }) => (
            <Section key={id} item={item} />
          ))}
      </div>
      <ColourPickerPopover scope=".bv-inspector" designColours={colours} swatches={editorPickerSwatches} />
    </aside>
  );
}

/** What people wear, first the latest */
function coloursOf({ objects }: SceneDocument): readonly string[] {
  const worn = objects.flatMap(({ character }) =>
    character ? [character.outfitHex, character.lowerHex, character.accentHex] : [],
  );
  return [...new Set(worn.reverse())].slice(0, 20).map((hex) => `#${hex.toLowerCase()}`);
}

function ItemHeader({ item }: { readonly item: SelectionRef }) {
  const editor = useEditor();
  const { name, icon, kind } = useHead(item);
  const selection = useEditorState((state) => state.selection);
  // Undo may have taken some of them away.
  const count = useScene((scene) => selection.filter((ref) => findSceneItem(scene, ref)).length);
  return (
    <InspectorHeader
      icon={icon}
      name={name}
      // What is changed here changes the last one alone.
      kind={count > 1 ? `1 of ${count} selected` : kind}
      onRename={(next) =>
        editor.history.commit(renameSceneItem(editor.history.doc, item, next), `name:${item.id}`, "Rename")
      }
    />
  );
}

interface Head {
  readonly name: string;
  readonly icon: IconName;
  readonly kind: string;
}

function useHead(item: SelectionRef): Head {
  const [name, icon, kind] = useScene((scene) => {
    const { name: called, icon: drawn, kind: sort } = headOf(scene, item);
    return [called, drawn, sort] as const;
  });
  return { name, icon, kind };
}

function headOf(scene: SceneDocument, { kind, id }: SelectionRef): Head {
  if (kind === "object") {
    const object = findSceneItem(scene, { kind, id })!;
    return { name: object.name, icon: objectIcon(object), kind: objectKind(object) };
  }
  if (kind === "effect")
    return { name: findSceneItem(scene, { kind, id })!.name, icon: "sparkle", kind: "Magic" };
  if (kind === "light")
    return { name: findSceneItem(scene, { kind, id })!.name, icon: "bulb", kind: "Light" };
  if (kind === "camera") {
    const isShot = scene.activeCameraID === id;
    return {
      name: findSceneItem(scene, { kind, id })!.name,
      icon: "camera",
      kind: isShot ? "Shot camera" : "Camera",
    };
  }
  if (kind === "path")
    return { name: findSceneItem(scene, { kind, id })!.name, icon: "route", kind: "Movement" };
  return { name: "", icon: "pin", kind: "" };
}

function objectKind(object: SceneObject): string {
  if (object.pet) return optionLabel(speciesOptions, object.pet.species);
  const names = {
    character: "Character",
    greenery: "Plant",
    terrain: "Landscape",
    water: "Water",
    structure: "Build kit",
    walkway: "Path",
    waterfall: "Waterfall",
    card: "Picture",
    grassPatch: "Grass",
  } as const;
  const carried = (Object.keys(names) as (keyof typeof names)[]).find((part) => object[part]);
  if (carried) return names[carried];
  if (findStarterModel(object.assetID)) return "Starter model";
  return object.assetID.startsWith("user.") ? "My model" : "Object";
}

function NoteInspector({ item: { id } }: { readonly item: SelectionRef }): ReactNode {
  const { history } = useEditor();
  const note = useScene((scene) => findSceneItem(scene, { kind: "note", id }));
  if (!note) return null;
  const write = (text: string) =>
    history.commit(updateSceneItem(history.doc, { kind: "note", id }, { text }), `note:${id}`, "Note");
  return (
    <>
      <header className="bv-head">
        <Icon name="pin" size={16} />
        <b>Beat {note.order + 1}</b>
      </header>
      <textarea
        className="bv-text"
        aria-label="Note"
        rows={6}
        value={note.text}
        onChange={({ currentTarget }) => write(currentTarget.value)}
        onKeyDown={leaveByKey}
      />
    </>
  );
}
