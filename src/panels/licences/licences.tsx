/*
 * Shows licences in two ways: one code as a short badge, or all of them as radio buttons. Both
 * take their words from the shared licence data. The choice keeps no state of its own: the parent
 * gives the value, and a press only reports the code.
 */
import { licenceFor, licences } from "../../design/licences.ts";
import type { LicenceCode } from "../../design/records/index.ts";
import "./licences.css";

/** A licence in a word; the tooltip tells what it means. */
export function LicenceBadge({ code }: { readonly code: LicenceCode }) {
  const { short, summary } = licenceFor(code);
  return (
    <i className={`vm3-licence ${code}`} title={summary}>
      {short}
    </i>
  );
}

interface LicenceChoiceProps {
  readonly value: LicenceCode;
  readonly onChange: (code: LicenceCode) => void;
  /** What a licence means here, where that differs */
  readonly summaries?: Partial<Readonly<Record<LicenceCode, string>>>;
}

/**
 * A summary passed in replaces the shared text for its code; codes without one keep theirs.
 */
export function LicenceChoice({ value, onChange, summaries = {} }: LicenceChoiceProps) {
  return (
    <div className="vm3-licences" role="radiogroup" aria-label="Licence">
      {licences.map(({ code, name, summary }) => (
        <button
          type="button"
          key={code}
          role="radio"
          aria-checked={code === value}
          onClick={() => onChange(code)}
        >
          <b>{name}</b>
          <small>{summaries[code] ?? summary}</small>
        </button>
      ))}
    </div>
  );
}
