import { useEffect, useRef, useState } from "react";
import { petPoseOptions, poseOptions, type Species } from "../../../../model/records/index.ts";
import type { LibraryItem } from "../../adding/catalogue.ts";
import { askForPicture, readyPicture } from "../../adding/item-pictures.ts";
import { animalPoses, personPoses } from "../../adding/pose-figures.ts";
import { useEditorState } from "../../context.ts";
import "./buttons.css";

interface PosesProps {
  readonly pose: string;
  readonly onPick: (pose: string) => void;
}

export const PersonPoses = (props: PosesProps) => (
  <Poses {...props} options={poseOptions} figures={personPoses} />
);

export const AnimalPoses = ({ species, ...props }: PosesProps & { readonly species: Species }) => (
  <Poses {...props} options={petPoseOptions} figures={animalPoses(species)} />
);

interface AllPosesProps extends PosesProps {
  readonly options: readonly { readonly value: string; readonly label: string }[];
  /** One for each option */
  readonly figures: readonly LibraryItem[];
}

function Poses({ pose, onPick, options, figures }: AllPosesProps) {
  const group = useRef<HTMLDivElement>(null);
  const isPosing = useEditorState(({ tool }) => tool === "pose");
  // They lie far down in the inspector: whoever takes the tool for posing wants them.
  useEffect(() => {
    if (isPosing) group.current?.closest("section")?.scrollIntoView({ block: "nearest" });
  }, [isPosing]);
  return (
    <div className="bv-poses" role="group" aria-label="Pose" ref={group} data-arrows>
      {options.map(({ value, label }, index) => {
        const shown = figures[index]!;
        return (
          <button type="button" key={shown.key} aria-pressed={value === pose} onClick={() => onPick(value)}>
            <PosePicture item={shown} />
            {label}
          </button>
        );
      })}
    </div>
  );
}

function PosePicture({ item: shown }: { readonly item: LibraryItem }) {
  const [picture, setPicture] = useState(() => readyPicture(shown.key));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key says all of the item
  useEffect(() => (picture ? undefined : askForPicture(shown, setPicture)), [shown.key, picture]);
  return <span style={picture ? { backgroundImage: `url(${picture})` } : undefined} />;
}
