import { Button } from "../../../kit/index.ts";

interface GeneratorFootProps {
  /** What will come of it */
  readonly summary: string;
  readonly action: string;
  readonly busy?: boolean;
}

/** The last line of a generator's pane; its button hands the form in. */
export const GeneratorFoot = ({ summary, action, busy = false }: GeneratorFootProps) => (
  <footer className="vd-generator-foot">
    <small>{summary}</small>
    <Button kind="primary" submit disabled={busy}>
      {action}
    </Button>
  </footer>
);
