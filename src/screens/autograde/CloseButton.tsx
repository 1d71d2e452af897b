import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { CircleIconButton, useAppSafeArea } from '@/ui';

type Props = Pick<ComponentProps<typeof CircleIconButton>, 'onPress' | 'size' | 'theme'>;

/** Close button in the corner of a full-screen page. Needed because not every device has a back button. */
export function CloseButton({ theme = 'highlight', ...props }: Props) {
  const { top, left } = useAppSafeArea({ top: 20, left: 20 });
  return (
    <CircleIconButton
      appIcon="closeRoundedIcon"
      theme={theme}
      addShadow={false}
      {...props}
      style={[styles.corner, { top, left }]}
    />
  );
}

const styles = StyleSheet.create({ corner: { position: 'absolute' } });
