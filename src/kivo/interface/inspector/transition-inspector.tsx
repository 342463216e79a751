/*
 * Shows and edits the transition that leads into one clip: its type, its length and the parameters
 * its type has. The rows read and write through a source object that finds the clip by id in the
 * editor's history, and edits go through change together with a name. Choosing another type keeps
 * the length but drops the parameters, since those belong to the old type.
 */
import { useMemo } from "react";
import { Button, Select } from "../../../kit/index.ts";
import type { Row, RowSource } from "../../../pickers/rows/row.ts";
import { Rows } from "../../../pickers/rows/rows.tsx";
import { stepOfParam } from "../../model/catalogs/parameters.ts";
import { TRANSITIONS, transitionParams } from "../../model/catalogs/transitions.ts";
import { setTransition } from "../../model/operations/changes.ts";
import type { KivoClip } from "../../model/records/clip.ts";
import type { TransitionSpec } from "../../model/records/look.ts";
import { formatTimecode } from "../../model/timecode.ts";
import { useKivo, useProject } from "../editor/context.ts";

const types = TRANSITIONS.map(({ id, group, name }) => ({ value: id, label: `${group} · ${name}` }));

/** The transition into a clip */
export function TransitionInspector({ clip }: { readonly clip: KivoClip }) {
  const editor = useKivo();
  const { change, state } = editor;
  const fps = useProject((project) => project.fps);
  // May only be rendered for a clip that has a transition: spec.type is read below without a
  // check.
  const spec = clip.transIn!;
  const source = useMemo((): RowSource => {
    // Looks in the history, not at the clip prop: the memo is renewed for another clip id but not
    // for each edit, so a captured clip would go stale.
    const now = () => editor.history.doc.clips.find(({ id }) => id === clip.id)?.transIn;
    const write = (work: (spec: TransitionSpec) => TransitionSpec, name: string) =>
      change((project) => {
        // Looked up again in the project handed in; when the clip or its transition is gone, that
        // project goes back unchanged.
        const old = project.clips.find(({ id }) => id === clip.id)?.transIn;
        return old ? setTransition(project, clip.id, work(old)) : project;
      }, name);
    return {
      changes: editor.history,
      read: (field) => (field === "length" ? now()?.length : now()?.params?.[field]),
      // The length is kept even, so that each half around the cut is a whole number of frames: 25
      // becomes 2 × 13 = 26.
      write: (field, value, name) =>
        write(
          (old) =>
            field === "length"
              ? { ...old, length: 2 * Math.round(Number(value) / 2) }
              : { ...old, params: { ...old.params, [field]: Number(value) } },
          name,
        ),
      gesture: editor.gesture,
    };
  }, [editor, change, clip.id]);
  // At 30 fps the length runs from 2 to 150 frames and resets to 30. A type without an entry in
  // transitionParams gets the length row alone.
  const rows = useMemo(
    (): Row[] => [
      {
        label: "Length",
        field: "length",
        min: 2,
        max: Math.round(fps * 5),
        step: 2,
        reset: Math.round(fps),
        name: "Transition length",
      },
      ...(transitionParams[spec.type] ?? []).map((param) => ({
        label: param.label,
        field: param.k,
        min: param.min,
        max: param.max,
        step: stepOfParam(param),
        reset: param.def,
        name: "Transition",
      })),
    ],
    [fps, spec.type],
  );
  const remove = () => {
    change((project) => setTransition(project, clip.id, undefined), "Remove transition");
    // The selection goes too, or it would still point at the transition just removed.
    state.patch({ selectedTransition: null });
  };
  return (
    <div className="kv-card">
      <div className="vm3-rows">
        <Select
          label="Type"
          showLabel
          value={spec.type}
          options={types}
          onChange={(type) =>
            change((project) => setTransition(project, clip.id, { type, length: spec.length }), "Transition")
          }
        />
      </div>
      <Rows rows={rows} source={source} />
      <p className="vm3-hint">
        {formatTimecode(spec.length, fps)} centred on the cut — half of it uses frames past each clip's edge.
      </p>
      <Button kind="danger" icon="trash" onClick={remove}>
        Remove transition
      </Button>
    </div>
  );
}
