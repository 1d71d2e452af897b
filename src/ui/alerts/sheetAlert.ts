import {
  BottomSheetAlert,
  type SheetAlertButton as NativeButton,
  type SheetAlertOptions as NativeOptions,
} from '@platform';

interface Button extends Omit<NativeButton, 'icon'> {
  /** With the type "asset", the URI of a picture. With "require", the source of a picture that ships with the app. */
  icon?: { type: 'asset'; icon: string } | { type: 'require'; icon: { uri: string } };
}

interface Options extends Omit<NativeOptions, 'buttons'> {
  buttons: Button[];
}

const toNativeIcon = (icon: Button['icon']): NativeButton['icon'] =>
  icon?.type === 'require' ? { type: 'drawable', icon: icon.icon.uri } : icon;

/** The phone's bottom sheet with buttons. Resolves to the id of the pressed button, or to undefined if dismissed. */
export const sheetAlert = {
  show: ({ buttons, ...options }: Options) =>
    new Promise<string | undefined>((resolve) => {
      const nativeButtons = buttons.map((button) => ({
        ...button,
        icon: toNativeIcon(button.icon),
        appearance: { textAlign: 'center' as const, ...button.appearance },
      }));
      BottomSheetAlert.show({ ...options, buttons: nativeButtons }, (index) => resolve(buttons[index]?.id));
    }),
};
