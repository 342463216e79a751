import type { ComponentType } from "react";
import { leaveByKey, PanelSection, Select } from "../../../../kit/index.ts";
import { starterMaterials } from "../../../model/catalogs/materials.ts";
import { findSceneItem, updateSceneObject } from "../../../model/operations/items.ts";
import { type ObjectParts, objectParts } from "../../../model/operations/parts.ts";
import type { SceneDocument, SelectionRef } from "../../../model/records/index.ts";
import { useEditor, useScene } from "../context.ts";
import { PersonSections } from "./parts/people.tsx";
import {
  AnimalSections,
  CardSections,
  GrassSections,
  LandSections,
  PlantSections,
  StructureSections,
  WalkwaySections,
  WaterfallSections,
  WaterSections,
} from "./parts/things.tsx";

const sectionsOf: Readonly<Record<keyof ObjectParts, ComponentType<{ readonly id: string }>>> = {
  character: PersonSections,
  pet: AnimalSections,
  greenery: PlantSections,
  structure: StructureSections,
  terrain: LandSections,
  water: WaterSections,
  waterfall: WaterfallSections,
  walkway: WalkwaySections,
  grassPatch: GrassSections,
  card: CardSections,
};

/** What this sort of object has to be set; models have their surface. */
export function ObjectSections({ item: { id } }: { readonly item: SelectionRef }) {
  const part = useScene((scene) => {
    const object = findSceneItem(scene, { kind: "object", id });
    return object && objectParts.find((name) => object[name]);
  });
  const Sections = part ? sectionsOf[part] : SurfaceSection;
  return (
    <>
      <Sections id={id} />
      <NotesSection id={id} />
    </>
  );
}

const ownColours = { value: "", label: "Its own colours" };

function SurfaceSection({ id }: { readonly id: string }) {
  const editor = useEditor();
  const materials = useScene((scene) => scene.materials);
  const chosen = useScene((scene) => findSceneItem(scene, { kind: "object", id })?.materialID);
  const others = starterMaterials.filter((material) => !materials.some((own) => own.id === material.id));
  const options = [...materials, ...others].map(({ id: value, name: label }) => ({ value, label }));
  /** One that ships comes into the scene with its first use. */
  const choose = (materialID: string) => (scene: SceneDocument) => {
    const shipped = others.find((material) => material.id === materialID);
    const stocked = shipped ? { ...scene, materials: [...scene.materials, shipped] } : scene;
    return updateSceneObject(stocked, id, { materialID: materialID || undefined });
  };
  return (
    <PanelSection title="Surface" id="brontivo-surface">
      <Select
        label="Material"
        showLabel
        value={chosen ?? ""}
        options={[ownColours, ...options]}
        onChange={(next) => editor.change(choose(next), "Material")}
      />
      <p className="bv-note">
        Stone, wood, gold, velvet, glowing crystal, dragon scales… applied to the whole model.
      </p>
    </PanelSection>
  );
}

function NotesSection({ id }: { readonly id: string }) {
  const { history } = useEditor();
  const note = useScene((scene) => findSceneItem(scene, { kind: "object", id })?.note ?? "");
  const write = (next: string) =>
    history.commit(updateSceneObject(history.doc, id, { note: next }), `note:${id}`, "Note");
  return (
    <PanelSection title="Notes" id="brontivo-notes" defaultOpen={note !== ""} fresh>
      <textarea
        className="bv-text"
        aria-label="Notes"
        rows={4}
        placeholder="Anything to remember about this — who it belongs to, what happens to it…"
        value={note}
        onChange={({ currentTarget }) => write(currentTarget.value)}
        onKeyDown={leaveByKey}
      />
    </PanelSection>
  );
}
