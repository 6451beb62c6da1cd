namespace Pavuro.Content;

sealed class HintsContent : AreaContent
{
    internal override void FillBuilding(EditModeScreens screens) => TutorialScreens.AddTo(screens);

    internal override void FillWardrobe(WardrobeScreens screens) => TutorialScreens.AddTo(screens);

    internal override IEnumerable<Sample> Samples => TutorialScreens.Samples;
}
