import { useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { askBeforeEnding, type UnfinishedWork } from "../../base/unfinished-work.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import type { LicenceCode } from "../../design/records/index.ts";
import { Button, CheckBox, ProFooter, TextArea, TextField, useSlice, Written } from "../../kit/index.ts";
import { account, signIn } from "../../service/account.ts";
import type { ShareWords } from "../../service/share.ts";
import { LicenceChoice } from "../licences/licences.tsx";

const aboutSharing: UnfinishedWork = {
  message: "What you share is still on its way to the Commons.",
  detail: "If you leave now, it doesn't get there.",
  goOn: "Keep sharing",
  stop: "Stop sharing",
};

/** Runs one share at a time, and says how it went. */
export function useSharing(failure: string, onClose: () => void) {
  const { notify } = useEditor();
  const [busy, setBusy] = useState(false);
  const share = async (action: () => Promise<void>, told: string) => {
    setBusy(true);
    try {
      await askBeforeEnding(aboutSharing, action());
      notify(told);
      onClose();
    } catch (error) {
      notify(errorText(error, failure));
    } finally {
      setBusy(false);
    }
  };
  return { busy, share };
}

interface ShareWordsProps {
  readonly words: ShareWords;
  readonly onChange: (words: ShareWords) => void;
  readonly titles: { readonly title: string; readonly placeholder?: string };
  /** Placeholders */
  readonly about: string;
  readonly tags: string;
}

export function ShareNames({ words, onChange, titles, about, tags }: ShareWordsProps) {
  const change = (patch: Partial<ShareWords>) => onChange({ ...words, ...patch });
  return (
    <>
      <Written label={titles.title}>
        <TextField
          hideLabel
          label={titles.title}
          placeholder={titles.placeholder}
          maxLength={80}
          value={words.title}
          onChange={(title) => change({ title })}
        />
      </Written>
      <Written label="About it">
        <TextArea
          label="About it"
          rows={2}
          maxLength={600}
          placeholder={about}
          value={words.description}
          onChange={(description) => change({ description })}
        />
      </Written>
      <Written label="Tags">
        <TextField
          label="Tags"
          placeholder={tags}
          value={words.tags}
          onChange={(text) => change({ tags: text })}
        />
      </Written>
    </>
  );
}

interface ShareLicenceProps extends Pick<ShareWordsProps, "words" | "onChange"> {
  readonly summaries?: Partial<Readonly<Record<LicenceCode, string>>>;
  readonly confirmation: string;
  readonly sure: boolean;
  readonly onSure: (sure: boolean) => void;
}

/** The licence, and the sharer's word that she may give it */
export const ShareLicence = ({
  words,
  onChange,
  summaries,
  confirmation,
  sure,
  onSure,
}: ShareLicenceProps) => (
  <>
    <Written label="Licence">
      <LicenceChoice
        value={words.licence}
        summaries={summaries}
        onChange={(licence) => onChange({ ...words, licence })}
      />
    </Written>
    <CheckBox label={confirmation} checked={sure} onChange={onSure} />
  </>
);

interface ShareFootProps {
  readonly hint: string;
  readonly action: string;
  readonly busy: boolean;
  readonly sure: boolean;
  readonly onShare: () => void;
  readonly onClose: () => void;
}

export function ShareFoot({ hint, action, busy, sure, onShare, onClose }: ShareFootProps) {
  const { notify } = useEditor();
  const { signedIn, commons } = useSlice(account, (state) => state);
  return (
    <ProFooter lined>
      <small>{hint}</small>
      <i className="vm3-grow" />
      {commons && (
        <small>
          {commons.published} of {commons.limit} shared
        </small>
      )}
      <Button disabled={busy} onClick={onClose}>
        Cancel
      </Button>
      {signedIn ? (
        <Button
          kind="primary"
          icon="share"
          className={busy ? "busy" : ""}
          disabled={busy || !sure}
          onClick={onShare}
        >
          {busy ? "Sharing…" : action}
        </Button>
      ) : (
        <Button kind="primary" icon="plimsa" onClick={() => signIn(notify)}>
          Sign in to share
        </Button>
      )}
    </ProFooter>
  );
}
