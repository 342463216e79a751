/*
 * Shows the new-design dialog on its print tab and makes a design from the size it hands back.
 */
import { NewDesignDialog } from "../../panels/new-design/new-design-dialog.tsx";
import type { ShellDialogProps } from "../shell.ts";
import { newFromSizeSpec } from "../tabs/new-designs.ts";

export const PrintSetUp = ({ onClose }: ShellDialogProps) => (
  <NewDesignDialog
    title="Print setup"
    initialTab="print"
    onClose={onClose}
    onCreate={(spec) => void newFromSizeSpec(spec)}
  />
);
