import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { layerTreeIndex } from "../../design/layer-tree.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import type { Layer, LayerPatch } from "../../design/records/index.ts";
import { Button, CheckBox, Modal, ProFooter } from "../../kit/index.ts";
import { type Look, LookGrid } from "../../pickers/parts/look-grid.tsx";
import { clearSide } from "../editor-parts/clear-side.ts";
import { useTrial } from "../editor-parts/trial.ts";
import type { LayerStyleDetail } from "../layer-style.ts";
import { BlendingOptions } from "./blending-options.tsx";
import { EffectEditor } from "./effect-editor.tsx";
import { type EffectKey, withEffect, withLook } from "./effect-edits.ts";
import { layerEffectKinds } from "./effect-kinds.ts";
import { layerStylePresets } from "./effect-looks.ts";
import { effectLooks } from "./effect-sample.ts";
import "./layer-style-dialog.css";

type Page = "styles" | "blending" | EffectKey;

interface LayerStyleDialogProps {
  readonly detail?: unknown;
  readonly onClose: () => void;
}

const unstyled: LayerPatch = {
  effects: undefined,
  blendMode: undefined,
  opacity: 1,
  fillOpacity: undefined,
  blendIf: undefined,
};

/** All that styles one layer. The board shows every change; OK makes one step of them, Cancel none. */
export function LayerStyleDialog({ detail, onClose }: LayerStyleDialogProps) {
  const { layerID, page: first } = detail as LayerStyleDetail;
  const editor = useEditor();
  const layer = useEditorState((state) => layerTreeIndex(activeBoard(state).layers).byID.get(layerID));
  const [page, setPage] = useState<Page>(first ?? "blending");
  const [preview, setPreview] = useState(true);
  const [side] = useState(() => clearSide(editor, [layerID]));
  const trial = useTrial();

  const set = (change: LayerPatch | ((layer: Layer) => LayerPatch)) =>
    trial.show((doc) => updateLayers(doc, activeBoard(editor.state.get()).id, [layerID], change));
  const show = (next: Page) => {
    setPage(next);
    if (next === "styles" || next === "blending") return;
    set(({ effects }) => (effects?.[next]?.enabled ? {} : { effects: withEffect(next, {})(effects) }));
  };
  const ok = () => {
    trial.keep();
    onClose();
  };
  const cancel = () => {
    trial.drop();
    onClose();
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the dialog opens
  useLayoutEffect(() => show(page), []);
  useEffect(() => {
    editor.preview(layerID, preview ? null : unstyled);
    return () => editor.preview(layerID, null);
  }, [editor, layerID, preview]);

  const body = useEnter(ok);
  if (!layer) return null;
  return (
    <Modal
      title="Layer style"
      eyebrow={layer.name ?? "Layer"}
      className={`vm3-layer-style vm3-beside ${side}`}
      onClose={cancel}
    >
      <div className="vm3-layer-style-body" ref={body}>
        <Pages layer={layer} page={page} onShow={show} onSet={set} />
        <section aria-label={titleOf(page)}>
          <h3>{titleOf(page)}</h3>
          {page === "styles" && <Styles onSet={set} />}
          {page === "blending" && (
            <BlendingOptions
              layer={layer}
              onSet={set}
              onHover={(blendMode) => preview && editor.preview(layerID, blendMode && { blendMode })}
            />
          )}
          {page !== "styles" && page !== "blending" && (
            <EffectEditor
              key={page}
              kind={page}
              effects={layer.effects}
              onEdit={(edit) => set(({ effects }) => ({ effects: edit(effects) }))}
              onHalftoneTool={() => {
                ok();
                editor.setTool("halftone");
              }}
            />
          )}
        </section>
      </div>
      <ProFooter>
        <CheckBox label="Preview" checked={preview} onChange={setPreview} />
        <Button onClick={cancel}>Cancel</Button>
        <Button kind="primary" data-focus onClick={ok}>
          OK
        </Button>
      </ProFooter>
    </Modal>
  );
}

const titleOf = (page: Page): string =>
  page === "styles"
    ? "Styles"
    : page === "blending"
      ? "Blending options"
      : layerEffectKinds.find(({ key }) => key === page)!.label;

interface PagesProps {
  readonly layer: Layer;
  readonly page: Page;
  readonly onShow: (page: Page) => void;
  readonly onSet: (change: (layer: Layer) => LayerPatch) => void;
}

function Pages({ layer, page, onShow, onSet }: PagesProps) {
  const line = (id: Page) => (
    <button type="button" aria-current={id === page ? "page" : undefined} onClick={() => onShow(id)}>
      {titleOf(id)}
    </button>
  );
  return (
    <nav aria-label="Styles and effects">
      {line("styles")}
      {line("blending")}
      <hr />
      {layerEffectKinds.map(({ key, label }) => (
        <div key={key}>
          <CheckBox
            hideLabel
            label={label}
            checked={layer.effects?.[key]?.enabled === true}
            onChange={(enabled) =>
              onSet(({ effects }) => ({ effects: withEffect(key, { enabled })(effects) }))
            }
          />
          {line(key)}
        </div>
      ))}
    </nav>
  );
}

const none = "None";
const looks: readonly Look[] = effectLooks([
  { name: none, title: "No style", effects: {} },
  ...layerStylePresets,
]);

const Styles = ({ onSet }: Pick<PagesProps, "onSet">) => (
  <LookGrid
    label="Styles"
    looks={looks}
    onPick={(name) => {
      const look = layerStylePresets.find((preset) => preset.name === name);
      onSet(({ effects }) => ({ effects: look && withLook(look.effects)(effects) }));
    }}
  />
);

/** Enter is OK, except where it means something of its own: in fields and lists and on buttons. */
function useEnter(ok: () => void) {
  const body = useRef<HTMLDivElement>(null);
  const latest = useRef(ok);
  latest.current = ok;
  useEffect(() => {
    const dialog = body.current!.closest<HTMLElement>("[role=dialog]")!;
    const press = (event: KeyboardEvent) => {
      const own = "button, select, textarea, input:not([type=range], [type=checkbox])";
      if (event.key !== "Enter" || (event.target as Element).matches(own)) return;
      event.preventDefault();
      latest.current();
    };
    dialog.addEventListener("keydown", press);
    return () => dialog.removeEventListener("keydown", press);
  }, []);
  return body;
}
