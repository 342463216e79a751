import { IconButton, PanelSection, Select, Slider } from "../../../../../kit/index.ts";
import { starterEffects } from "../../../../model/catalogs/effects.ts";
import { attachSceneEffect, bearsAt } from "../../../../model/operations/attach.ts";
import { findSceneItem, updateSceneItem } from "../../../../model/operations/items.ts";
import { setSceneItemTransform } from "../../../../model/operations/placement.ts";
import { touchScene } from "../../../../model/operations/touch.ts";
import {
  attachmentOptions,
  type EffectParticles,
  newSceneId,
  type ParticleKind,
  particleOptions,
  particlesRecord,
  type SelectionRef,
  vec3,
} from "../../../../model/records/index.ts";
import { useEditor, useEditorState, useScene } from "../../context.ts";
import { captureFrame } from "../../storyboard.ts";
import { cameraRows, effectRows, lightRows, moverRows, timingRows } from "../tables/scene.ts";
import { choice } from "../tables/table.ts";
import { Looks, WideButton } from "./buttons.tsx";
import { PartRows, PartSection, usePart } from "./part-section.tsx";
import { editPart } from "./part-source.ts";

interface ItemProps {
  readonly item: SelectionRef;
}

/** Things by name, for a list to choose from; `living` leaves people and animals only. */
function useObjects(nobody: string, living = false) {
  const flat = useScene(({ objects }) =>
    objects.filter(({ character, pet }) => !living || character || pet).flatMap(({ id, name }) => [id, name]),
  );
  const options = [{ value: "", label: nobody }];
  for (let at = 0; at < flat.length; at += 2) options.push({ value: flat[at]!, label: flat[at + 1]! });
  return options;
}

export function EffectSections({ item: { id } }: ItemProps) {
  const editor = useEditor();
  const ref = { kind: "effect", id } as const;
  const pickLook = (index: number) => {
    const preset = starterEffects[index]!;
    const particles = preset.particles.map((each) => ({ ...each }));
    const effect = { ...preset, particles, id: newSceneId() };
    editor.change((scene) => updateSceneItem(scene, ref, { name: preset.name, effect }), "Change magic");
  };
  return (
    <>
      <PartSection
        part="effect"
        id={id}
        title="Effect"
        head={<Looks looks={starterEffects} onPick={pickLook} />}
        rows={effectRows}
      />
      <ParticlesSection id={id} />
      <AttachSection id={id} />
    </>
  );
}

function ParticlesSection({ id }: { readonly id: string }) {
  const editor = useEditor();
  const particles = usePart("effect", id, (effect) => effect.particles) ?? [];
  const set = (change: (now: readonly EffectParticles[]) => readonly EffectParticles[], label: string) =>
    editPart(editor, "effect", id, (effect) => ({ ...effect, particles: change(effect.particles) }), label);
  const patch = (own: string, next: Partial<EffectParticles>) =>
    set((now) => now.map((each) => (each.id === own ? { ...each, ...next } : each)), "Particles");
  const fresh = () => particlesRecord.make({ kind: "sparks", amount: 0.5, size: 0.4 });
  return (
    <PanelSection title="Particles" id="brontivo-particles">
      {particles.map(({ id: own, kind, amount }) => (
        <div key={own} className="bv-particles">
          <Select
            label="Particles"
            value={kind}
            options={particleOptions}
            onChange={(next: ParticleKind) => patch(own, { kind: next })}
          />
          <Slider
            label="Amount"
            hideLabel
            min={0}
            max={1}
            step={0.01}
            value={amount}
            format={(value) => value.toFixed(2)}
            onChange={(next) => patch(own, { amount: next })}
            {...editor.gesture}
          />
          <IconButton
            icon="trash"
            label="Remove"
            small
            onClick={() => set((now) => now.filter((each) => each.id !== own), "Remove particles")}
          />
        </div>
      ))}
      <WideButton icon="plus" onClick={() => set((now) => [...now, fresh()], "Add particles")}>
        Add particles
      </WideButton>
    </PanelSection>
  );
}

function AttachSection({ id }: { readonly id: string }) {
  const editor = useEditor();
  const ref = { kind: "effect", id } as const;
  const bearers = useObjects("Nothing (stays put)", true);
  const attachment = useScene((scene) => findSceneItem(scene, ref)?.attachment);
  const bearer = useScene((scene) => {
    const objectID = findSceneItem(scene, ref)?.attachment.objectID;
    return scene.objects.find((object) => object.id === objectID);
  });
  const follow = (objectID: string) => {
    const anchor = editor.viewport.get()?.effectAnchor(id) ?? vec3();
    const shownAt = findSceneItem(editor.shown.get(), ref)?.transform.position ?? vec3();
    editor.change((scene) => attachSceneEffect(scene, id, objectID, anchor, shownAt), "Attach");
  };
  return (
    <PanelSection title="Attach to" id="brontivo-attach">
      <Select label="Follows" showLabel value={bearer?.id ?? ""} options={bearers} onChange={follow} />
      {attachment && bearer && (
        <Select
          label="Where"
          showLabel
          value={attachment.point}
          options={attachmentOptions.filter(({ value }) => bearsAt(bearer, value))}
          onChange={(point) =>
            editor.change(
              (scene) => updateSceneItem(scene, ref, { attachment: { ...attachment, point } }),
              "Attach",
            )
          }
        />
      )}
    </PanelSection>
  );
}

export function LightSections({ item: { id } }: ItemProps) {
  const objects = useObjects("Where it points");
  const aims = usePart("light", id, ({ kind }) => kind !== "lamp");
  return (
    <PartSection part="light" id={id} title="Light" rows={lightRows}>
      {aims && <PartRows part="light" id={id} rows={[choice("Aim at", "targetID", objects)]} />}
    </PartSection>
  );
}

/** What one does with a camera; it stands over its place. */
export function CameraActs({ item: { id } }: ItemProps) {
  const editor = useEditor();
  const isLooking = useEditorState(({ looking }) => looking === id);
  const isShot = useScene((scene) => scene.activeCameraID === id);
  const toView = () => {
    const view = editor.viewport.get()?.viewTransform();
    if (!view) return;
    const time = editor.playhead.get();
    editor.change(
      (scene) => setSceneItemTransform(scene, { kind: "camera", id }, view, time),
      "Move to my view",
    );
  };
  const makeShot = () =>
    editor.change((scene) => touchScene({ ...scene, activeCameraID: id }), "Make it the shot");
  return (
    <div className="bv-camera">
      <WideButton
        icon="eye"
        isOn={isLooking}
        onClick={() => editor.state.patch({ looking: isLooking ? undefined : id })}
      >
        {isLooking ? "Leave camera view" : "Look through"}
      </WideButton>
      <WideButton icon="move" onClick={toView}>
        Move to my view
      </WideButton>
      {!isShot && (
        <WideButton icon="film" onClick={makeShot}>
          Make it the shot
        </WideButton>
      )}
      <WideButton icon="capture" onClick={() => void captureFrame(editor, id)}>
        Capture frame
      </WideButton>
    </div>
  );
}

export const CameraSections = ({ item: { id } }: ItemProps) => (
  <PartSection part="camera" id={id} title="Lens & frame" rows={cameraRows} />
);

export function PathSections({ item: { id } }: ItemProps) {
  const subjects = useObjects("No one yet", true);
  const duration = useScene((scene) => scene.animation.duration);
  const points = usePart("path", id, (path) => path.points.length) ?? 0;
  return (
    <>
      <PartSection
        part="path"
        id={id}
        title="Who moves"
        rows={[choice("Subject", "subjectID", subjects), ...moverRows]}
      />
      <PartSection part="path" id={id} title="Timing" rows={timingRows(duration)}>
        <p className="bv-note">{points} points · drag the timeline to watch them go.</p>
      </PartSection>
    </>
  );
}
