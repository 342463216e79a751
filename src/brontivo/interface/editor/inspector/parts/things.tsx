import { petPresets } from "../../../../model/catalogs/animals.ts";
import { withPetLook } from "../../../../model/operations/part-fields.ts";
import type { PetPose } from "../../../../model/records/index.ts";
import { importPictures } from "../../adding/import-pictures.ts";
import { changeLand } from "../../adding/onto-land.ts";
import { useEditor } from "../../context.ts";
import { SculptSection } from "../sculpt-section.tsx";
import { cardRows, structureRows, walkwayRows } from "../tables/built.ts";
import {
  animalRows,
  coatRows,
  grassRows,
  landRows,
  landSurfaceRows,
  petHeadRows,
  plantRows,
  speciesRows,
  waterfallRows,
  waterRows,
} from "../tables/nature.ts";
import { Looks, ToolButton, WideButton } from "./buttons.tsx";
import { PartRows, PartSection, usePart } from "./part-section.tsx";
import { editPart } from "./part-source.ts";
import { PoseNote, WalkButton } from "./people.tsx";
import { AnimalPoses } from "./poses.tsx";

interface ThingProps {
  /** The object's */
  readonly id: string;
}

export function AnimalSections({ id }: ThingProps) {
  const editor = useEditor();
  const rows = { part: "pet", id } as const;
  const species = usePart("pet", id, (pet) => pet.species) ?? "dog";
  const pose = usePart("pet", id, (pet) => pet.pose) ?? "stand";
  const pickLook = (index: number) =>
    editPart(editor, "pet", id, (pet) => withPetLook(pet, petPresets[index]!), "Change look");
  const pickPose = (next: string) =>
    editPart(editor, "pet", id, (pet) => ({ ...pet, pose: next as PetPose }), "Pose");
  return (
    <>
      <PartSection part="pet" title="Animal" head={<PartRows {...rows} rows={speciesRows} />}>
        <Looks looks={petPresets} onPick={pickLook} />
        <PartRows {...rows} rows={animalRows(species)} />
      </PartSection>
      <PartSection {...rows} title="Coat" rows={coatRows} />
      <PartSection part="pet" title="Pose">
        <AnimalPoses species={species} pose={pose} onPick={pickPose} />
        <PoseNote id={id} />
        <PartRows {...rows} rows={petHeadRows} />
        <WalkButton id={id} />
      </PartSection>
    </>
  );
}

type Seeded = "greenery" | "structure" | "terrain";

interface NewSeedProps extends ThingProps {
  readonly part: Seeded;
  readonly label: string;
}

/** The same thing, grown or built anew */
function NewSeed({ id, part, label }: NewSeedProps) {
  const editor = useEditor();
  const shuffle = () => {
    const seed = 1 + Math.floor(Math.random() * 99_998);
    const edit = () => editPart(editor, part, id, (thing) => ({ ...thing, seed }), label);
    if (part === "terrain") changeLand(editor, edit);
    else edit();
  };
  return (
    <WideButton icon="reset" onClick={shuffle}>
      {label}
    </WideButton>
  );
}

export const PlantSections = ({ id }: ThingProps) => (
  <PartSection part="greenery" id={id} title="Plant" rows={plantRows}>
    <NewSeed id={id} part="greenery" label="Grow a different one" />
  </PartSection>
);

export const StructureSections = ({ id }: ThingProps) => (
  <PartSection part="structure" id={id} title="Build kit" rows={structureRows}>
    <NewSeed id={id} part="structure" label="Shuffle the stones" />
  </PartSection>
);

export function LandSections({ id }: ThingProps) {
  const editor = useEditor();
  const explore = () =>
    changeLand(editor, () =>
      editPart(editor, "terrain", id, (land) => ({ ...land, offsetX: land.offsetX + 3 }), "Explore"),
    );
  return (
    <>
      <PartSection part="terrain" id={id} title="Landscape" rows={landRows}>
        <div className="bv-beside even">
          <NewSeed id={id} part="terrain" label="New landscape" />
          <WideButton icon="route" onClick={explore}>
            Explore →
          </WideButton>
        </div>
      </PartSection>
      <SculptSection item={{ kind: "object", id }} />
      <PartSection part="terrain" id={id} title="Surface" rows={landSurfaceRows} />
    </>
  );
}

export const WaterSections = ({ id }: ThingProps) => (
  <PartSection part="water" id={id} title="Water" rows={waterRows} />
);

export const WaterfallSections = ({ id }: ThingProps) => (
  <PartSection part="waterfall" id={id} title="Waterfall" rows={waterfallRows} />
);

export const WalkwaySections = ({ id }: ThingProps) => (
  <PartSection part="walkway" id={id} title="Path" rows={walkwayRows}>
    <ToolButton
      tool={`walk:${id}`}
      icon="route"
      label="Redraw the course"
      working="Click along the ground · Enter to finish"
    />
  </PartSection>
);

export const GrassSections = ({ id }: ThingProps) => (
  <PartSection part="grassPatch" id={id} title="Grass" rows={grassRows} />
);

export function CardSections({ id }: ThingProps) {
  const editor = useEditor();
  return (
    <PartSection part="card" id={id} title="Picture" rows={cardRows}>
      <WideButton icon="image" onClick={() => void importPictures(editor, { card: id })}>
        Replace picture…
      </WideButton>
    </PartSection>
  );
}
