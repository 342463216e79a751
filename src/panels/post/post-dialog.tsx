import { useEffect, useRef, useState } from "react";
import { dateAndTime } from "../../base/date-and-time.ts";
import { askBeforeEnding, type UnfinishedWork } from "../../base/unfinished-work.ts";
import { desktop } from "../../bridge/desktop.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { Button, confirmAction, Icon, Modal, ProFooter, useSlice } from "../../kit/index.ts";
import { account, signIn } from "../../service/account.ts";
import { failureOf } from "../../service/api/request.ts";
import { createPosting, type Post, type PostStep, type PostTime } from "../../service/post.ts";
import { PostForm, type PostProblem, type PostStart } from "./post-form.tsx";
import "./post.css";

interface PostDialogProps {
  /** A `PostStart` */
  readonly detail?: unknown;
  readonly onClose: () => void;
}

const aboutPosting: UnfinishedWork = {
  message: "Your post is still on its way to Plimsa.",
  detail: "If you leave now, it doesn't get there.",
  goOn: "Keep posting",
  stop: "Stop the post",
};

/** Publishes artboards as a post of the user's: now, later or as a draft. */
export function PostToPlimsaDialog({ detail, onClose }: PostDialogProps) {
  const editor = useEditor();
  const signedIn = useSlice(account, (state) => state.signedIn);
  // A session that ends while somebody writes takes no word away.
  const [begun, setBegun] = useState(signedIn);
  if (signedIn && !begun) setBegun(true);
  const [step, setStep] = useState<PostStep | null>(null);
  const [problem, setProblem] = useState<PostProblem | null>(null);
  const [done, setDone] = useState<Outcome | null>(null);
  const sent = useRef(0);
  const [submitPost] = useState(() =>
    createPosting(editor.images, (next) => {
      sent.current = next.sent;
      setStep(next);
    }),
  );

  /** A file that is opened from outside takes the place of the design, and of this dialog with it. */
  const isGone = useRef(false);
  useEffect(() => {
    isGone.current = false;
    return () => {
      isGone.current = true;
    };
  }, []);

  const askToSignIn = () => signIn(editor.notify);

  /** Escape and a press beside the dialog come easily, a good caption doesn't. */
  const written = useRef(false);
  const leave = async () => {
    const question = {
      title: "Leave without posting?",
      text: "Your caption isn't kept.",
      action: "Discard",
      danger: true,
    };
    if (!step && (!written.current || (await confirmAction(question)))) onClose();
  };

  async function submit(post: Post, time: PostTime): Promise<void> {
    setProblem(null);
    try {
      await askBeforeEnding(aboutPosting, submitPost(post, time));
      const outcome = outcomeOf(post, time);
      editor.notify(outcome.told);
      setDone(outcome);
    } catch (error) {
      const failure = failureOf(error, "Plimsa couldn't take that post.");
      const text = failure.signedOut
        ? "Your Plimsa sign-in has ended. Sign in again, then post."
        : failure.text;
      setProblem({ ...failure, text, sent: sent.current });
      if (isGone.current) editor.notify(`Your post didn't get to Plimsa. ${text}`);
    } finally {
      setStep(null);
    }
  }

  if (done) return <Done outcome={done} onClose={onClose} />;
  if (!begun) return <SignInFirst onSignIn={askToSignIn} onClose={onClose} />;
  return (
    <Modal
      wide
      title="Post to Plimsa"
      eyebrow="Share your work"
      className="high"
      onClose={() => void leave()}
    >
      <PostForm
        start={(detail ?? {}) as PostStart}
        step={step}
        problem={problem}
        onSubmit={(post, time) => void submit(post, time)}
        onWrite={(caption) => {
          written.current = Boolean(caption.trim());
        }}
        onSignIn={askToSignIn}
        onClose={() => void leave()}
      />
    </Modal>
  );
}

interface Outcome {
  readonly title: string;
  readonly eyebrow?: string;
  readonly text: string;
  /** The notice that stays when the dialog is closed */
  readonly told: string;
}

function outcomeOf({ draft }: Post, time: PostTime): Outcome {
  if (time === null)
    return {
      title: "Post to Plimsa",
      text: "Saved as a draft on Plimsa — finish it there whenever you like.",
      told: "Draft saved on Plimsa",
    };
  if (time !== "now")
    return {
      title: "Post to Plimsa",
      text: `Scheduled for ${dateAndTime.format(time)}. Plimsa posts it even if Vemble is closed.`,
      told: "Scheduled on Plimsa",
    };
  const kivo = draft.format === "kivo";
  return {
    title: "Posted",
    eyebrow: "Post to Plimsa",
    text: kivo ? "Your Kivo is out for the next 24 hours." : "Your post is on the pellow.",
    told: "Posted to Plimsa ✦",
  };
}

function Done({ outcome, onClose }: { readonly outcome: Outcome; readonly onClose: () => void }) {
  const openPlimsa = async () => {
    onClose();
    const host = desktop();
    await host.openExternal((await host.info()).plimsaOrigin);
  };
  return (
    <Modal title={outcome.title} eyebrow={outcome.eyebrow} onClose={onClose}>
      <div className="vm3-post-done">
        <Icon name="plimsa" size={64} />
        <h3>{outcome.text}</h3>
      </div>
      <ProFooter>
        <Button onClick={() => void openPlimsa()}>Open Plimsa</Button>
        <Button kind="primary" data-focus onClick={onClose}>
          Back to the canvas
        </Button>
      </ProFooter>
    </Modal>
  );
}

interface SignInFirstProps {
  readonly onSignIn: () => void;
  readonly onClose: () => void;
}

const SignInFirst = ({ onSignIn, onClose }: SignInFirstProps) => (
  <Modal title="Post to Plimsa" eyebrow="Share your work" className="vm3-post-first" onClose={onClose}>
    <div className="vm3-post-done">
      <Icon name="plimsa" size={64} />
      <div>
        <h3>Posting is free with a Plimsa account</h3>
        <p>Sign in with the email you use for Plimsa.</p>
      </div>
    </div>
    <ProFooter>
      <Button onClick={onClose}>Not now</Button>
      <Button kind="primary" data-focus onClick={onSignIn}>
        Sign in with Plimsa
      </Button>
    </ProFooter>
    <small>Designing never needs an account — everything you make saves on this computer.</small>
  </Modal>
);
