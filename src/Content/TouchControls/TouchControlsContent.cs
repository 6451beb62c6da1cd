/*
 * Offers the touch screen controls as samples, without further content.
 */
namespace Pavuro.Content;

sealed class TouchControlsContent : ModuleContent
{
    internal override IEnumerable<Sample> Samples => TouchScreens.Samples;
}
