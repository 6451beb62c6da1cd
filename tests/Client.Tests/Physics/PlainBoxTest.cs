/*
 * Drops an avatar onto 40 collectable items in a running game and checks that it can walk off each
 * one. Every item gets its own height and distance.
 */
using System.Numerics;
using Pavuro.Client.Goals;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Physics;

public sealed class PlainBoxTest
{
    [Fact]
    public void Avatar_LandsOnBoxCollider_NeverSticks()
    {
        using var run = new RunningGame();
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        for (int i = 0; i < 40; i++)
        {
            // Heights go from 4 to 7.9, so that contact happens at different fractions of a unit.
            var place = new Vector3(600, 4 + 0.1f * i, 10 * i);
            run.Add<CollectTheItem>(RunningGame.FreeIds + i, WorldObjectType.CollectTheItem, position: place);
            run.Frames(1);
            using var walker = new Walker(place + Vector3.UnitY);
            walker.Walk(default, 0.5f);
            walker.Walk(Vector3.UnitX, 0.5f);
            Assert.True(walker.Feet.X > place.X + 1, $"{walker.Feet}");
        }
    }
}
