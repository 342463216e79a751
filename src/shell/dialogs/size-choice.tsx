import { canvasPresets } from "../../design/sizes/canvas-presets.ts";
import { Modal } from "../../kit/index.ts";
import type { ShellDialogProps } from "../shell.ts";
import { newFromSizeSpec } from "../tabs/new-designs.ts";
import "./size-choice.css";

/** New designs by size alone. */
export function SizeChoice({ onClose }: ShellDialogProps) {
  return (
    <Modal title="Create new" onClose={onClose}>
      <div className="vd-sizes">
        {canvasPresets.map(({ id, artboards = 1, carousel = false, seamless = false, ...preset }) => (
          <button
            type="button"
            key={id}
            onClick={() => {
              onClose();
              newFromSizeSpec({ ...preset, count: artboards, carousel, seamless, background: "#ffffff" });
            }}
          >
            {preset.name}
            <small>
              {preset.width} × {preset.height}
            </small>
          </button>
        ))}
      </div>
    </Modal>
  );
}
