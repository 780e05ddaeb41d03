import { createContext, type ReactNode, useCallback, useContext, useMemo, useState } from 'react';

/** Dialogs that the page itself opens, one at a time. */
export const GCModalVariantEnum = { Ingredient: 'ingredient', Connectivity: 'connectivity' } as const;
type GCModalVariant = (typeof GCModalVariantEnum)[keyof typeof GCModalVariantEnum];

interface GuidedCookingPage {
  /** Index of the shown step. */
  currentStepIndex: number;
  /** Whether the page shows the step itself, not the cooker's stage before it. Both have the same index. */
  isPastStage: boolean;
  ingredientModalIsOpen: boolean;
  connectivityModalIsOpen: boolean;
  snapCarouselLoading: boolean;
  /** Whether the page was opened at a chosen step, and the user still has to confirm the start there. */
  isJumpStart: boolean;
  /** Whether the user has been asked for an appliance since the page was opened. */
  wasApplianceRequested: boolean;
  setCurrentStepIndex(index: number, isPastStage?: boolean): void;
  setSnapCarouselLoading(isLoading: boolean): void;
  setJumpStart(isJumpStart: boolean): void;
  markApplianceRequested(): void;
  openModal(variant: GCModalVariant): void;
  closeModal(): void;
}

const nothing = () => undefined;

/** State that the parts of a guided page share. */
export const GuidedCookingContext = createContext<GuidedCookingPage>({
  currentStepIndex: 0,
  isPastStage: false,
  ingredientModalIsOpen: false,
  connectivityModalIsOpen: false,
  snapCarouselLoading: false,
  isJumpStart: false,
  wasApplianceRequested: false,
  setCurrentStepIndex: nothing,
  setSnapCarouselLoading: nothing,
  setJumpStart: nothing,
  markApplianceRequested: nothing,
  openModal: nothing,
  closeModal: nothing,
});
export const useGuidedCookingPage = () => useContext(GuidedCookingContext);

interface Props {
  isJumpStart?: boolean;
  stepIndex?: number;
  children: ReactNode;
}

export function GuidedCookingProvider({
  isJumpStart: isJumpRequested = false,
  stepIndex = 0,
  children,
}: Props) {
  const [modal, setModal] = useState<GCModalVariant>();
  // If the user wants to start at a step, show the step itself, not the cooker's stage before it.
  const [place, setPlace] = useState({ stepIndex, isPastStage: isJumpRequested });
  const setCurrentStepIndex = useCallback(
    (index: number, isPastStage = false) =>
      setPlace((last) =>
        last.stepIndex === index && last.isPastStage === isPastStage
          ? last
          : { stepIndex: index, isPastStage },
      ),
    [],
  );
  const [snapCarouselLoading, setSnapCarouselLoading] = useState(false);
  const [isJumpStart, setJumpStart] = useState(isJumpRequested);
  const [wasApplianceRequested, setApplianceRequested] = useState(false);
  const [wasJumpRequested, setWasJumpRequested] = useState(isJumpRequested);
  if (wasJumpRequested !== isJumpRequested) {
    setWasJumpRequested(isJumpRequested);
    if (isJumpRequested) setJumpStart(true);
  }
  const page = useMemo(
    () => ({
      currentStepIndex: place.stepIndex,
      isPastStage: place.isPastStage,
      ingredientModalIsOpen: modal === GCModalVariantEnum.Ingredient,
      connectivityModalIsOpen: modal === GCModalVariantEnum.Connectivity,
      snapCarouselLoading,
      isJumpStart,
      wasApplianceRequested,
      setCurrentStepIndex,
      setSnapCarouselLoading,
      setJumpStart,
      markApplianceRequested: () => setApplianceRequested(true),
      openModal: setModal,
      closeModal: () => setModal(undefined),
    }),
    [place, modal, snapCarouselLoading, isJumpStart, wasApplianceRequested, setCurrentStepIndex],
  );
  return <GuidedCookingContext.Provider value={page}>{children}</GuidedCookingContext.Provider>;
}
