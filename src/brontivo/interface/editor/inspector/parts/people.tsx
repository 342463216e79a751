import { PanelSection, useSlice } from "../../../../../kit/index.ts";
import { isOnItsWay } from "../../../../model/animation/evaluate.ts";
import { characterPresets } from "../../../../model/catalogs/characters.ts";
import { withCharacterLook } from "../../../../model/operations/part-fields.ts";
import {
  accessoryOptions,
  type Character,
  defaultPoseAdjust,
  extraOptions,
  type Pose,
} from "../../../../model/records/index.ts";
import { useEditor, useScene } from "../../context.ts";
import {
  bodyRows,
  cloakRow,
  clothesRows,
  faceRows,
  hairRows,
  holdingRow,
  limbRows,
  stanceRows,
} from "../tables/people.ts";
import { colour } from "../tables/table.ts";
import { Chips, Looks, ToolButton } from "./buttons.tsx";
import { PartRows, PartSection, usePart } from "./part-section.tsx";
import { editPart } from "./part-source.ts";
import { PersonPoses } from "./poses.tsx";

interface PersonProps {
  /** The object's */
  readonly id: string;
}

/** What a person looks like, wears and does */
export function PersonSections({ id }: PersonProps) {
  const editor = useEditor();
  const rows = { part: "character", id } as const;
  const isFantastic = usePart("character", id, ({ extras, ears }) => extras.length > 0 || ears !== "round");
  const pickLook = (index: number) =>
    editPart(
      editor,
      "character",
      id,
      (person) => withCharacterLook(person, characterPresets[index]!),
      "Change look",
    );
  return (
    <>
      <PartSection part="character" title="Look">
        <Looks looks={characterPresets} onPick={pickLook} />
        <p className="bv-note">Starts from a preset look; your pose and name stay.</p>
      </PartSection>
      <PartSection {...rows} title="Body" rows={bodyRows} />
      <PartSection {...rows} title="Face" rows={faceRows} />
      <PartSection {...rows} title="Hair" rows={hairRows} />
      <PartSection {...rows} title="Clothes" rows={clothesRows}>
        <Accessories id={id} />
      </PartSection>
      <PartSection {...rows} title="Fantasy" opens={isFantastic}>
        <Extras id={id} />
      </PartSection>
      <PoseSection id={id} />
    </>
  );
}

function Accessories({ id }: PersonProps) {
  const accessories = usePart("character", id, (person) => person.accessories) ?? [];
  const hasHood = usePart("character", id, ({ hair }) => hair === "hood");
  const set = useSet(id);
  return (
    <>
      <p className="bv-label">Accessories</p>
      <Chips
        label="Accessories"
        options={accessoryOptions}
        chosen={accessories}
        onChange={(next) => set({ accessories: next as typeof accessories }, "Accessories")}
      />
      <PartRows
        part="character"
        id={id}
        rows={hasHood || accessories.includes("cloak") ? [cloakRow, holdingRow] : [holdingRow]}
      />
    </>
  );
}

const extrasColour = [colour("Colour", "extrasHex")];

function Extras({ id }: PersonProps) {
  const extras = usePart("character", id, (person) => person.extras) ?? [];
  const set = useSet(id);
  return (
    <>
      <Chips
        label="Fantasy"
        options={extraOptions}
        chosen={extras}
        onChange={(next) => set({ extras: next as typeof extras }, "Fantasy")}
      />
      {extras.length > 0 && <PartRows part="character" id={id} rows={extrasColour} />}
    </>
  );
}

function PoseSection({ id }: PersonProps) {
  const pose = usePart("character", id, (person) => person.pose) ?? "stand";
  const set = useSet(id);
  return (
    <PartSection part="character" title="Pose">
      <PersonPoses pose={pose} onPick={(next) => set({ pose: next as Pose }, "Pose")} />
      <PoseNote id={id} />
      <div className="bv-beside">
        <ToolButton tool="pose" icon="hand" label="Drag hands, feet & head" />
        <button type="button" onClick={() => set({ poseAdjust: defaultPoseAdjust() }, "Reset pose")}>
          Reset
        </button>
      </div>
      <PartRows part="character" id={id} rows={stanceRows} />
      <div className="bv-fold">
        <PanelSection title="Arms & legs" id="brontivo-limbs" defaultOpen={false}>
          <PartRows part="character" id={id} rows={limbRows} />
        </PanelSection>
      </div>
      <WalkButton id={id} />
    </PartSection>
  );
}

/** Else a chosen pose would seem to do nothing. */
export function PoseNote({ id }: PersonProps) {
  const { history, playhead } = useEditor();
  useScene(({ paths }) => paths);
  const isWalking = useSlice(playhead, (time) => isOnItsWay(history.doc, id, time));
  return isWalking && <p className="bv-note">On the way just now: this pose shows before and after it.</p>;
}

export const WalkButton = ({ id }: PersonProps) => (
  <ToolButton
    tool={`path:${id}`}
    icon="route"
    label="Walk a path…"
    working="Click points on the ground · Enter to finish"
  />
);

function useSet(id: string) {
  const editor = useEditor();
  return (patch: Partial<Character>, label: string) =>
    editPart(editor, "character", id, (person) => ({ ...person, ...patch }), label);
}
