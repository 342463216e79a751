/*
 * Connects the tracing dialog to the design. The layer and the tracer are fixed at the first
 * render, while an effect loads the source canvas, so the dialog starts with a null source.
 * Confirming runs applyImageTrace with that same tracer and closes only on a truthy result.
 */
import { useEffect, useState } from "react";
import { errorText } from "../../base/error-text.ts";
import type { DialogProps } from "../../panels/dialogs.ts";
import { ImageTraceDialog } from "../../panels/image-trace/image-trace-dialog.tsx";
import { createTracer } from "../../render/trace/tracer.ts";
import { applyImageTrace, tracedLayer, traceSource } from "../commands/image-trace.ts";
import { selectionOf } from "../commands/selection.ts";
import { useWorkspace } from "../workspace.ts";

/** Traces the picture that is selected when it opens. */
export function ImageTrace({ onClose }: DialogProps) {
  const workspace = useWorkspace();
  const { editor } = workspace;
  const [layer] = useState(() => tracedLayer(workspace));
  const [tracer] = useState(createTracer);
  const [source, setSource] = useState<HTMLCanvasElement | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the picture as it is when the dialog opens
  useEffect(() => {
    const { doc, board } = selectionOf(editor);
    if (!layer) return onClose();
    traceSource(doc, board, layer, editor.images).then(setSource, (error) => {
      editor.notify(errorText(error, "That picture couldn't be read."));
      onClose();
    });
    // Handed over bare as the cleanup, so unmounting calls it without a `this`.
    return tracer.stop;
  }, []);
  return (
    <ImageTraceDialog
      source={source}
      tracer={tracer}
      onClose={onClose}
      onTrace={async (options) => {
        // Both assertions rely on onTrace coming only after `source` is set, which implies a layer
        // too.
        if (await applyImageTrace(workspace, tracer, layer!, source!, options)) onClose();
      }}
    />
  );
}
