import { type RefObject, useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ScrollView, TextInput, View } from 'react-native';
import { useCommentDraft } from '@/api';
import { useKeyboardListener, useTimeout } from '@/core';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { sendComment, TOP_LEVEL_PARENT_ID } from '@/modules/courses/commentThunks';
import { dismissKeyboardForFeedback } from '@/modules/courses/feedbackThunks';
import type { CourseInfo } from '@/records/courseRecords';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions } from '@/store';
import type { OnReply } from './tabs/Comment';
import type { GetRowRef } from './tabs/commentParts';

/** Delay in ms between the keyboard's appearance and scrolling to the comment that the user replies to. */
const replyScrollDelay = 300;

/** The mention at the start of a reply, such as "@Ann, ". */
const mentionPattern = /^@[^,]*, /;

/** Manages the comment that is being written. It belongs to the screen, so it survives a visit to another tab. */
export function useCommentForm({ course, tracking }: CourseInfo, scrollRef: RefObject<ScrollView | null>) {
  const actions = useActions({ post: sendComment });
  const [sentCommentId, setSentCommentId] = useState<number>();
  const { draft, setDraft, send, isSending } = useCommentDraft<number>(
    `course ${course.id}`,
    async ({ text, target, key }) => {
      const id = await actions.post(course.id, text.trim(), target ?? TOP_LEVEL_PARENT_ID, key);
      setSentCommentId(id);
      return id !== undefined;
    },
  );
  const handleSent = useEffectEvent(() => draft.text || dismissKeyboardForFeedback());
  useEffect(() => {
    if (sentCommentId) handleSent();
  }, [sentCommentId]);

  const { isKeyboardVisible } = useKeyboardListener();
  const inputRef = useRef<TextInput>(null);
  const contentRef = useRef<View>(null);
  /** Row of the comment that the user replies to, until the screen has scrolled there. */
  const [targetRow, setTargetRow] = useState<View | null>(null);

  const scrollToRow = useCallback(
    (row: View | null) => {
      if (contentRef.current) row?.measureLayout(contentRef.current, (_, y) => scrollRef.current?.scrollTo({ y }));
    },
    [scrollRef],
  );
  function scrollToTargetRow() {
    scrollToRow(targetRow);
    setTargetRow(null);
  }
  useTimeout(scrollToTargetRow, replyScrollDelay, isKeyboardVisible && !!targetRow);

  const handleReply: OnReply = (commentId, userName, row) =>
    runWhenSignedIn(() => {
      setDraft(({ text }) => ({ text: `@${userName}, ${text.replace(mentionPattern, '')}`, target: commentId }));
      inputRef.current?.focus();
      setTargetRow(row);
    });

  return {
    isKeyboardVisible,
    /** Ref for the view with all the scrolling content. */
    contentRef,
    handleReply,
    /** Scrolls to the comment that was sent last. */
    getRowRef: useCallback<GetRowRef>(
      (id) => (id === sentCommentId ? scrollToRow : undefined),
      [sentCommentId, scrollToRow],
    ),
    commentFieldProps: {
      inputRef,
      value: draft.text,
      // Without the mention, the comment is no longer a reply.
      onChangeText: (text: string) => setDraft({ text, target: text.includes('@') ? draft.target : undefined }),
      onSend: send,
      isSending,
      onFocus: () => reportEvent(AnalyticsEvents.COURSE_COMMENT_FOCUS, { ...tracking }),
    },
  };
}
