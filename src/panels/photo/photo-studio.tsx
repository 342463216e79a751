import { memo, type ReactNode, useRef, useState } from "react";
import { defaultAdjustments } from "../../design/adjustments.ts";
import type { Layer } from "../../design/records/index.ts";
import { Button, IconButton, notify, useFinishBeforePress } from "../../kit/index.ts";
import { copiedPhotoEdits, copyPhotoEdits } from "../../photo/presets/photo-presets.ts";
import { BeforeAfterDialog } from "./before-after.tsx";
import { ColourGrading } from "./colour-grading.tsx";
import { ColourTables } from "./colour-tables.tsx";
import { PhotoHistogram } from "./histogram.tsx";
import { AdjustmentGroup, colour, detail, finish, light, presence } from "./light-and-colour.tsx";
import { LocalAdjustments } from "./local-adjustments.tsx";
import { MyPresets } from "./my-presets.tsx";
import { adjusting, type StudioHost, type StudioPhoto } from "./studio-photo.ts";
import { autoTone, previewPixels } from "./tones.ts";
import "./photo-studio.css";

interface PhotoStudioProps {
  readonly photo: StudioPhoto;
  readonly host: StudioHost;
  /** Between the buttons and the masks */
  readonly children?: ReactNode;
}

/** Everything that develops one photo, in a design and in the Darkroom. The picture itself never changes. */
export function PhotoStudio({ photo, host, children }: PhotoStudioProps) {
  const { adjustments, filters, picture, width, activeLocal } = photo;
  const group = { adjustments, host };
  const element = useRef<HTMLDivElement>(null);
  useFinishBeforePress(element);
  return (
    <div className="vm3-photo-studio" ref={element}>
      <div className="vm3-photo-top">
        <PhotoHistogram {...{ adjustments, filters, picture, width }} />
        <PhotoActions picture={picture} width={width} host={host} />
      </div>
      {children}
      <LocalAdjustments locals={adjustments?.locals} activeID={activeLocal} host={host} />
      <AdjustmentGroup group={light} {...group} />
      <AdjustmentGroup group={colour} {...group}>
        <Button kind="quiet" className="vm3-photo-link" onClick={host.openCurves}>
          Curves & HSL colour mixer…
        </Button>
      </AdjustmentGroup>
      <AdjustmentGroup group={presence} {...group} />
      <AdjustmentGroup group={detail} {...group} />
      <ColourGrading grade={adjustments?.grade} host={host} />
      <AdjustmentGroup group={finish} {...group} />
      <MyPresets host={host} />
      <ColourTables filters={filters} picture={picture} host={host} />
    </div>
  );
}

/** Curves, colour mixer, look and filters stay. */
const resetAll = adjusting({
  ...defaultAdjustments(),
  ...{ texture: 0, dehaze: 0, denoise: 0 },
  grade: undefined,
  locals: undefined,
});

interface PhotoActionsProps extends Pick<StudioPhoto, "picture" | "width"> {
  readonly host: StudioHost;
}

const PhotoActions = memo(function PhotoActions({ picture, width, host }: PhotoActionsProps) {
  const [copied, setCopied] = useState(() => copiedPhotoEdits() !== null);
  const [compared, setCompared] = useState<Layer | null>(null);
  const adjustTone = () => {
    if (!picture) return;
    const preview = previewPixels(picture);
    host.edit((edits) => adjusting(autoTone(preview, edits, width))(edits));
    notify("Auto tone — tweak anything from here.");
  };
  const copy = () => {
    const { adjustments, filters } = host.layer() ?? {};
    const isCopied = copyPhotoEdits({ ...(adjustments && { adjustments }), ...(filters && { filters }) });
    if (isCopied) notify("Edits copied — select other photos and Paste.");
    else notify("These edits couldn't be copied: there is no room left for them.", "error");
    setCopied(copied || isCopied);
  };
  const paste = () => {
    const edits = copiedPhotoEdits();
    if (edits) host.paste(edits);
  };
  const showNow = () => host.showOriginal(false);
  return (
    <div className="vm3-photo-actions">
      <Button kind="quiet" icon="wand" disabled={!picture} onClick={adjustTone}>
        Auto
      </Button>
      <Button
        kind="quiet"
        icon="eye"
        title="Hold to see the original (or hold \)"
        onPointerDown={() => host.showOriginal(true)}
        onPointerUp={showNow}
        onPointerLeave={showNow}
      >
        Before
      </Button>
      <Button kind="quiet" icon="compare" disabled={!picture} onClick={() => setCompared(host.layer())}>
        Compare
      </Button>
      <span />
      <IconButton small icon="turn-left" label="Reset all" onClick={() => host.edit(resetAll)} />
      <IconButton small icon="copy" label="Copy" title="Copy this photo's edits" onClick={copy} />
      <IconButton
        small
        icon="paste"
        label="Paste"
        title="Paste copied edits onto the selected photos"
        disabled={!copied}
        onClick={paste}
      />
      {compared && picture && (
        <BeforeAfterDialog
          layer={compared}
          picture={picture}
          width={width}
          onClose={() => setCompared(null)}
        />
      )}
    </div>
  );
});
