import { type FocusEvent, type MouseEvent, useRef } from "react";

/**
 * Handlers of a field whose text is replaced more often than mended: the first visit selects everything, and a first
 * click after Tab leaves it selected. The next click places the caret.
 */
export function useSelectAll() {
  const coming = useRef(false);
  const clicked = useRef(false);
  return {
    onFocus: ({ currentTarget }: FocusEvent<HTMLInputElement>) => {
      clicked.current = coming.current;
      coming.current = false;
      currentTarget.select();
    },
    onMouseDown: (event: MouseEvent<HTMLInputElement>) => {
      const field = event.currentTarget;
      if (document.activeElement !== field) {
        coming.current = true;
        return;
      }
      const untouched = field.selectionStart === 0 && field.selectionEnd === field.value.length;
      if (!clicked.current && untouched) event.preventDefault();
      clicked.current = true;
    },
  };
}
