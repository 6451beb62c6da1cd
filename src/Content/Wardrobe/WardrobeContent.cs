namespace Pavuro.Content;

sealed class WardrobeContent : AreaContent
{
    internal override IEnumerable<Sample> Samples => WardrobeScreens.Samples;
}
