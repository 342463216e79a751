import { useEditor } from "../canvas/editor/use-editor.ts";
import { Button } from "../kit/index.ts";
import { signIn } from "../service/account.ts";
import type { Failure } from "../service/api/request.ts";

interface ServiceFailureProps {
  readonly title: string;
  readonly failure: Failure;
  readonly onRetry: () => void;
}

/** Why the service gave nothing, with what helps: signing in, or asking again. */
export function ServiceFailure({ title, failure, onRetry }: ServiceFailureProps) {
  const { notify } = useEditor();
  const { text, signedOut } = failure;
  return (
    <div className="vm3-library-notice" role="alert">
      <b>{signedOut ? text : title}</b>
      {!signedOut && <p>{text}</p>}
      {signedOut ? (
        <Button onClick={() => signIn(notify)}>Sign in</Button>
      ) : (
        <Button onClick={onRetry}>Try again</Button>
      )}
    </div>
  );
}
