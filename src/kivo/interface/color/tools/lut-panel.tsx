/*
 * Sets two optional fields of the selected node: `csc`, the colour space the footage was shot in,
 * and `lut`, a table read from a .cube file. Each has a strength that can be changed only while
 * the field is there, and choosing none or removing takes the whole field away. Loading a table
 * waits for a dialog and a file, so it fixes its node beforehand; the other edits act on the node
 * at once.
 */
import { useEffect } from "react";
import { errorText } from "../../../../base/error-text.ts";
import { desktop } from "../../../../bridge/desktop.ts";
import { Button, KeyframedSlider, notify, Select, useSlice } from "../../../../kit/index.ts";
import { logColourSpaces } from "../../../engine/looks/grade/colour-spaces.ts";
import type { GradeLutRef, GradeNode } from "../../../model/records/grade.ts";
import { useKivo } from "../../editor/context.ts";
import { useGraded, useGrading, withNode } from "../grading.ts";

const spaces = logColourSpaces.map(({ id, name }) => ({ value: id, label: name }));

/**
 * Leaves the key out altogether instead of setting it to undefined. The given node isn't changed.
 */
const withoutField = (node: GradeNode, field: "lut" | "csc"): GradeNode => {
  const { [field]: _, ...others } = node;
  return others;
};

/** Brings flat footage to the screen, and lays a table of colours over it. */
export const LutPanel = () => (
  <div className="settings vm3-scroller">
    <ColourSpace />
    <Lut />
  </div>
);

function ColourSpace() {
  const { setNode, gesture } = useGrading();
  // Missing until a space is chosen; the select then shows "0", the value that stands for no
  // transform. Going from one space to another keeps the strength, and a first choice starts at 1.
  const space = useGraded(({ node }) => node.csc);
  const name = "Colour space";
  return (
    <section>
      <h3>Colour space transform</h3>
      <Select
        label="Footage shot in"
        showLabel
        value={space?.from ?? "0"}
        options={spaces}
        onChange={(from) =>
          setNode(
            (node) =>
              from === "0"
                ? withoutField(node, "csc")
                : { ...node, csc: { from, strength: node.csc?.strength ?? 1 } },
            name,
          )
        }
      />
      {space && space.from !== "0" && (
        <KeyframedSlider
          label="Amount"
          min={0}
          max={1}
          reset={1}
          value={space.strength}
          onChange={(strength) => setNode((node) => ({ ...node, csc: { ...node.csc!, strength } }), name)}
          {...gesture}
        />
      )}
      <p>
        Turns flat log footage into normal-looking Rec.709 with a soft highlight roll-off. Put it on the first
        node, then grade after it.
      </p>
    </section>
  );
}

function Lut() {
  const { player } = useKivo();
  const { graded, later, setNode, gesture } = useGrading();
  const lut = useGraded(({ node }) => node.lut);

  const load = async () => {
    const { kivo } = desktop();
    // Taken before the first wait: the user may select another node while the dialog is open, and
    // the table must still go to the one that was in hand at the click.
    const [{ id }, setGrade] = [graded.get().node, later()];
    // Without the desktop bridge, or with nothing chosen, the list is empty and the grade stays as
    // it was.
    const [file] = (await kivo?.openMedia({ title: "Choose a .cube LUT", single: true, kind: "lut" })) ?? [];
    if (!file) return;
    try {
      // The table is read before the grade is touched, so a file that can't be read leads to a
      // message and leaves any earlier LUT in place.
      const { title, size } = await player.sources.luts.load(file.path);
      // A table with an empty title goes by its file name: "Warm.cube" becomes "Warm".
      const name = title || file.name.replace(/\.cube$/i, "");
      const lut = { name, path: file.path, size, strength: 1 };
      setGrade((grade) => withNode(grade, id, { lut }), "Load LUT");
    } catch (error) {
      notify(errorText(error, "That LUT couldn't be read."), "error");
    }
  };

  return (
    <section>
      <h3>3D LUT</h3>
      <Button icon="import" onClick={() => void load()}>
        Load .cube…
      </Button>
      {lut && (
        <>
          <div className="lut">
            <b>{lut.name}</b>
            <small>{lut.size}³</small>
            <Button kind="quiet" onClick={() => setNode((node) => withoutField(node, "lut"), "Remove LUT")}>
              Remove
            </Button>
          </div>
          <KeyframedSlider
            label="Strength"
            min={0}
            max={1}
            reset={1}
            value={lut.strength}
            onChange={(strength) =>
              setNode((node) => ({ ...node, lut: { ...node.lut!, strength } }), "LUT strength")
            }
            {...gesture}
          />
          <LostLut lut={lut} />
        </>
      )}
    </section>
  );
}

function LostLut({ lut: { path } }: { readonly lut: GradeLutRef }) {
  const { luts } = useKivo().player.sources;
  // Follows the changes of the store, so the warning can appear after the `get` below has failed.
  const isLost = useSlice(luts.changes, () => luts.failed(path));
  useEffect(() => {
    // The picture may not need it, but its file may be gone.
    luts.get(path);
  }, [luts, path]);
  return isLost && <p className="wrong">That LUT file has moved — load it again.</p>;
}
