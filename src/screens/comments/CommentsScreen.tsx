import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, type TextInput } from 'react-native';
import { useCommentDraft, useLoadStatus } from '@/api';
import { getCommentsState } from '@/legacy/commentsState';
import { translate } from '@/locale';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { useOnSignIn } from '@/modules/auth/useOnSignIn';
import {
  fetchComments,
  likeAction,
  loadMoreComments,
  restoreAndReloadComments,
  replyComment,
  reportCommentsEvent,
  resetComments,
} from '@/modules/comments/commentThunks';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { usePerScreenState } from '@/modules/navigation/usePerScreenState';
import { defaultComments, getCommentRows, type ScoreComment } from '@/records/commentList';
import { AnalyticsEvents } from '@/reporting';
import { getStoreValue, useActions, useValues } from '@/store';
import {
  CommentField,
  EmptyList,
  ListLoaderComponent,
  LoadingError,
  RecyclingList,
  type RecyclingListHandle,
  ScreenLayoutWrapperElement,
} from '@/ui';
import { CommentListItem } from './CommentListItem';

const NoComments = () => (
  <EmptyList
    icon="commentIcon"
    heading={translate('screen_comments.no_comments')}
    subscription={translate('screen_comments.be_first')}
  />
);

export default function CommentsScreen() {
  useNavHeader(translate('screen_comments.comments'));
  const scoreId = Number(useAppRoute<{ scoreId: number | string }>().scoreId);
  return (
    <ScreenLayoutWrapperElement>
      {scoreId ? <Comments key={scoreId} scoreId={scoreId} /> : <NoComments />}
    </ScreenLayoutWrapperElement>
  );
}

/** Loads a score's comments into the store. Keeps a copy, in case the user opens another score's comments on top. */
function useOpenComments(scoreId: number) {
  const [storedState] = useValues([getCommentsState]);
  const actions = useActions({ fetchComments });
  const { load, isLoading, hasFailed } = useLoadStatus(() => actions.fetchComments(scoreId));
  const resetAndLoad = useCallback(() => {
    // If the covered screen shows the same score's comments, keep all pages that it has loaded.
    if (getStoreValue(getCommentsState).scoreId !== scoreId) resetComments(scoreId);
    load();
  }, [load, scoreId]);
  useEffect(() => {
    resetAndLoad();
    return () => resetComments();
  }, [resetAndLoad]);
  const displayedState = usePerScreenState(storedState.scoreId === scoreId ? storedState : undefined, {
    restore: (savedState) =>
      savedState.info.currentPage ? restoreAndReloadComments(savedState, scoreId) : resetAndLoad(),
    load: resetAndLoad,
  });
  useOnSignIn(load);
  return { comments: displayedState?.comments ?? defaultComments, load, isLoading, hasFailed };
}

function Comments({ scoreId }: { scoreId: number }) {
  const [isAuthorized, user] = useValues([getIsAuthorized, authStoreChunk.props.getUser]);
  const actions = useActions({ loadMoreComments, replyComment, likeAction });
  const listRef = useRef<RecyclingListHandle>(null);
  const inputRef = useRef<TextInput>(null);
  const { comments, load, isLoading, hasFailed } = useOpenComments(scoreId);

  const [openThreadIds, setOpenThreadIds] = useState<number[]>([]);
  const openThread = (threadId: number) => setOpenThreadIds((ids) => [...ids, threadId]);
  const rows = useMemo(() => getCommentRows(comments, openThreadIds), [comments, openThreadIds]);

  const { draft, setDraft, send, isSending } = useCommentDraft<ScoreComment>(`score ${scoreId}`, async (sentDraft) => {
    const { text, target, key } = sentDraft;
    inputRef.current?.blur();
    // Expand the thread. With one more reply, it may be long enough to collapse, which would hide the new reply.
    if (target) openThread(target.threadId);
    const isPosted = await actions.replyComment(text.trim(), target?.id, key);
    if (isPosted && !target) void listRef.current?.scrollToOffset({ offset: 0, animated: false });
    return isPosted;
  });
  const setReplyTarget = (target?: ScoreComment) => setDraft(({ text }) => ({ text, target }));

  const handleLike = (id: number, isLiked: boolean) => runWhenSignedIn(() => void actions.likeAction(id, isLiked));
  function handleReply(comment: ScoreComment) {
    if (!comment.user.name) return;
    reportCommentsEvent(AnalyticsEvents.SCORE_REPLY_CLICK, scoreId);
    runWhenSignedIn(() => {
      setReplyTarget(comment);
      inputRef.current?.focus();
    });
  }

  const emptyView = hasFailed ? <LoadingError onRetry={load} /> : <NoComments />;
  return (
    <>
      <RecyclingList
        ref={listRef}
        data={rows}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item }) => (
          <CommentListItem
            {...item}
            comment={comments.byIds[item.id]!}
            onLike={handleLike}
            onReply={handleReply}
            onOpenThread={openThread}
          />
        )}
        estimatedItemSize={112}
        recycleItems
        onEndReached={() => rows.length > 0 && void actions.loadMoreComments(scoreId)}
        onRefresh={load}
        refreshing={isLoading && rows.length > 0}
        ListEmptyComponent={isLoading ? <ListLoaderComponent /> : emptyView}
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.content}
      />
      {isAuthorized && (
        <CommentField
          variant="score"
          inputRef={inputRef}
          avatar={user.avatar}
          value={draft.text}
          replyTo={draft.target && { name: draft.target.user.name ?? '', onCancel: () => setReplyTarget() }}
          isSending={isSending}
          onChangeText={(text) => setDraft({ ...draft, text })}
          onFocus={() => reportCommentsEvent(AnalyticsEvents.SCORE_COMMENT_FIELD_CLICK, scoreId)}
          onSend={() => {
            reportCommentsEvent(AnalyticsEvents.SCORE_COMMENT_CLICK, scoreId);
            send();
          }}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({ content: { paddingTop: 16 } });
