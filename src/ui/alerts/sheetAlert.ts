import {
  BottomSheetAlert,
  type SheetAlertButton as NativeButton,
  type SheetAlertOptions as NativeOptions,
} from '@platform';

interface Button extends Omit<NativeButton, 'icon'> {
  /** A picture's address, or with "require" a picture of the app. */
  icon?: { type: 'asset'; icon: string } | { type: 'require'; icon: { uri: string } };
}

interface Options extends Omit<NativeOptions, 'buttons'> {
  buttons: Button[];
}

const nativeIcon = (icon: Button['icon']): NativeButton['icon'] =>
  icon?.type === 'require' ? { type: 'drawable', icon: icon.icon.uri } : icon;

/** The phone's choice from below, as a promise of the chosen button's id; of nothing when the user leaves it. */
export const sheetAlert = {
  show: ({ buttons, ...options }: Options) =>
    new Promise<string | undefined>((resolve) => {
      const nativeButtons = buttons.map((button) => ({
        ...button,
        icon: nativeIcon(button.icon),
        appearance: { textAlign: 'center' as const, ...button.appearance },
      }));
      BottomSheetAlert.show({ ...options, buttons: nativeButtons }, (index) => resolve(buttons[index]?.id));
    }),
};
