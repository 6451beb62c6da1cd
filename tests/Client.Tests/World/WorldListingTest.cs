/*
 * Checks that the text listing of a world doesn't depend on the current culture: one group with
 * fractional numbers in its data is listed under en-US and de-DE, which write decimal separators
 * differently, and both texts must match.
 */
using System.Globalization;
using Pavuro.Client.World;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.World;

public sealed class WorldListingTest : IDisposable
{
    readonly CultureInfo culture = CultureInfo.CurrentCulture;

    public void Dispose()
    {
        CultureInfo.CurrentCulture = culture;
        Scenes.Clear();
    }

    [Fact]
    public void Listing_OtherCulture_IsUnchanged()
    {
        var sea = new QBGroup(Records.Of(1, data: new() { ["waterColor"] = new[] { 0.1f, 0.25f }, ["height"] = 1.5f }), Records.Nobody);
        CultureInfo.CurrentCulture = new("en-US");
        string english = WorldListing.Of([sea]);
        CultureInfo.CurrentCulture = new("de-DE");
        Assert.Equal(english, WorldListing.Of([sea]));
    }
}
