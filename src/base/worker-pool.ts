interface Question {
  readonly id: number;
  readonly request: unknown;
}

interface Answer {
  readonly id: number;
  readonly value?: unknown;
  readonly error?: { readonly name: string; readonly message: string };
}

export interface WorkerPool<Request, Result> {
  /**
   * What stands in `transfer` moves to the worker without a copy and is gone here. An aborted request fails with the
   * signal's reason, and its worker stops at once.
   */
  run(request: Request, transfer?: Transferable[], signal?: AbortSignal): Promise<Result>;
}

export interface PoolOptions {
  /** Workers at most; they start when the first request needs them. */
  readonly size?: number;
  /** Workers with nothing to do end after so many milliseconds; they stay when absent. */
  readonly restAfter?: number;
  /** Makes the error that a worker reported, for callers who tell kinds apart */
  readonly restoreError?: (name: string, message: string) => Error;
}

interface Job {
  readonly request: unknown;
  readonly transfer: Transferable[];
  readonly signal?: AbortSignal;
  resolve(value: unknown): void;
  reject(error: Error): void;
}

/** Requests wait in order for the next free worker. One that crashes fails its request only and is replaced. */
export function createWorkerPool<Request, Result>(
  start: () => Worker,
  { size = 1, restAfter, restoreError = (_name, message) => new Error(message) }: PoolOptions = {},
): WorkerPool<Request, Result> {
  const waiting: Job[] = [];
  const idle: Worker[] = [];
  let busy = 0;
  let lastID = 0;
  let resting: ReturnType<typeof setTimeout> | undefined;

  const restSoon = (): void => {
    clearTimeout(resting);
    if (restAfter === undefined || busy) return;
    resting = setTimeout(() => {
      for (const worker of idle.splice(0)) worker.terminate();
    }, restAfter);
  };

  const next = (): void => {
    while (waiting.length && busy < size) {
      const job = waiting.shift()!;
      if (job.signal?.aborted) {
        job.reject(job.signal.reason);
        continue;
      }
      busy += 1;
      clearTimeout(resting);
      assign(idle.pop() ?? start(), job);
    }
  };

  const assign = (worker: Worker, job: Job): void => {
    const id = ++lastID;
    const finish = (usable: boolean): void => {
      worker.onmessage = worker.onerror = worker.onmessageerror = null;
      job.signal?.removeEventListener("abort", stop);
      busy -= 1;
      if (usable) idle.push(worker);
      else worker.terminate();
      next();
      restSoon();
    };
    worker.onmessage = ({ data }: MessageEvent<Answer>) => {
      if (data.id !== id) return;
      finish(true);
      if (data.error) job.reject(restoreError(data.error.name, data.error.message));
      else job.resolve(data.value);
    };
    const crash = (message?: string): void => {
      finish(false);
      job.reject(new Error(message || "A background task stopped unexpectedly."));
    };
    const stop = (): void => {
      finish(false);
      job.reject(job.signal!.reason);
    };
    job.signal?.addEventListener("abort", stop);
    worker.onerror = (event) => crash(event.message);
    worker.onmessageerror = () => crash();
    try {
      worker.postMessage({ id, request: job.request } satisfies Question, job.transfer);
    } catch (error) {
      finish(true);
      job.reject(error as Error);
    }
  };

  return {
    run: (request, transfer = [], signal = undefined) =>
      new Promise<Result>((resolve, reject) => {
        waiting.push({ request, transfer, signal, resolve: resolve as Job["resolve"], reject });
        next();
      }),
  };
}

/** The worker's side: answers each request with what `work` gives, or with its error. */
export function answerRequests<Request, Result>(
  work: (request: Request) => Result | Promise<Result>,
  transferOf: (result: Result) => Transferable[] = () => [],
): void {
  const scope = self as unknown as DedicatedWorkerGlobalScope & typeof globalThis;
  scope.onmessage = async ({ data }: MessageEvent<Question>) => {
    try {
      const value = await work(data.request as Request);
      scope.postMessage({ id: data.id, value } satisfies Answer, transferOf(value));
    } catch (error) {
      const { name, message } = error instanceof Error ? error : new Error(String(error));
      scope.postMessage({ id: data.id, error: { name, message } } satisfies Answer);
    }
  };
}

/** What the library for pages lacks: the scope of a worker */
interface DedicatedWorkerGlobalScope {
  onmessage: ((event: MessageEvent) => void) | null;
  postMessage(message: unknown, transfer: Transferable[] | undefined): void;
  postMessage(message: unknown): void;
}
