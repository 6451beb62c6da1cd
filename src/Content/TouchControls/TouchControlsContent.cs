namespace Pavuro.Content;

sealed class TouchControlsContent : AreaContent
{
    internal override IEnumerable<Sample> Samples => TouchScreens.Samples;
}
