import { Modal } from "../../kit/index.ts";
import { CrabIcon } from "../../kit/mascots/crab.tsx";
import { type ShellDialogProps, useShell } from "../shell.ts";
import "./about.css";

export function About({ onClose }: ShellDialogProps) {
  const info = useShell((state) => state.info);
  return (
    <Modal title="Vemble" eyebrow="About" onClose={onClose} className="vd-about">
      <CrabIcon size={64} />
      <h3>Vemble {info?.version ?? "1.0"}</h3>
      <p>
        Design, photo, paint and layout — one calm studio, made by Morvanthe for people who make things about
        books.
      </p>
      <dl>
        <dt>Engine</dt>
        <dd>{info?.engine || "—"}</dd>
        {info?.plimsaOrigin && (
          <>
            <dt>Plimsa</dt>
            <dd>{info.plimsaOrigin}</dd>
          </>
        )}
      </dl>
      <small>
        Your designs live on this computer as .vemble files. Nothing is uploaded unless you post, share to the
        Commons or sign in.
      </small>
    </Modal>
  );
}
