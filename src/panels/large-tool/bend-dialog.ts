import type { BendField } from "../../render/bend/bend.ts";
import type { Pixels } from "../../render/paint/picture-versions.ts";

/** What a tool gets that bends one picture */
export interface BendDialogProps {
  readonly name: string;
  /** The colour that see-through parts stand on */
  readonly page: string;
  /** Null while it is being made ready */
  readonly picture: Pixels | null;
  /** Settles when the picture is bent, or the user knows why not. */
  readonly onApply: (field: BendField) => Promise<void>;
  readonly onClose: () => void;
}
