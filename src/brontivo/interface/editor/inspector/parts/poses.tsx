import { useEffect, useState } from "react";
import {
  defaultCharacter,
  defaultPet,
  newSceneObject,
  type PetPose,
  type Pose,
  petPoseOptions,
  poseOptions,
  type SceneObject,
  type Species,
} from "../../../../model/records/index.ts";
import type { LibraryItem } from "../../adding/catalogue.ts";
import { askForPicture, readyPicture } from "../../adding/item-pictures.ts";
import "./buttons.css";

const wood = { light: "D9B98C", dark: "B08A5E" };

/** The wooden figure that shows poses */
function figure(pose: Pose): SceneObject {
  const character = {
    ...defaultCharacter("Figure"),
    ...{ skinHex: wood.light, outfitHex: wood.light, lowerHex: wood.light, footwearHex: wood.dark },
    ...{ accentHex: wood.dark, eyeHex: wood.dark, hairHex: wood.dark },
    hair: "none",
    outfit: "shirt",
    footwear: "bare",
    accessories: [],
    pose,
  } as const;
  return newSceneObject("Figure", "bv.character", "character", { character });
}

function animal(species: Species, pose: PetPose): SceneObject {
  const pet = {
    ...defaultPet("Figure", species),
    ...{ coatHex: wood.light, secondHex: wood.light, eyeHex: wood.dark },
    pattern: "plain",
    pose,
  } as const;
  return newSceneObject("Figure", `bv.pet.${species}`, "pet", { pet });
}

const item = (key: string, name: string, make: () => SceneObject): LibraryItem => ({
  key: `pose:${key}`,
  name,
  group: "Characters",
  make,
});

const people = poseOptions.map(({ value, label }) => item(value, label, () => figure(value)));

interface PosesProps {
  readonly pose: string;
  readonly onPick: (pose: string) => void;
}

export const PersonPoses = (props: PosesProps) => (
  <Poses {...props} options={poseOptions} itemOf={(index) => people[index]!} />
);

export const AnimalPoses = ({ species, ...props }: PosesProps & { readonly species: Species }) => (
  <Poses
    {...props}
    options={petPoseOptions}
    itemOf={(index) => {
      const { value, label } = petPoseOptions[index]!;
      return item(`${species}:${value}`, label, () => animal(species, value));
    }}
  />
);

interface AllPosesProps extends PosesProps {
  readonly options: readonly { readonly value: string; readonly label: string }[];
  readonly itemOf: (index: number) => LibraryItem;
}

const Poses = ({ pose, onPick, options, itemOf }: AllPosesProps) => (
  <div className="bv-poses" role="group" aria-label="Pose">
    {options.map(({ value, label }, index) => {
      const shown = itemOf(index);
      return (
        <button type="button" key={shown.key} aria-pressed={value === pose} onClick={() => onPick(value)}>
          <PosePicture item={shown} />
          {label}
        </button>
      );
    })}
  </div>
);

function PosePicture({ item: shown }: { readonly item: LibraryItem }) {
  const [picture, setPicture] = useState(() => readyPicture(shown.key));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key says all of the item
  useEffect(() => (picture ? undefined : askForPicture(shown, setPicture)), [shown.key, picture]);
  return <span style={picture ? { backgroundImage: `url(${picture})` } : undefined} />;
}
