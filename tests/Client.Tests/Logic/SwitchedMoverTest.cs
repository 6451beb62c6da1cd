using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.World;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Logic;

/// <summary>Tests a rotator that is linked to an enabler without a signal.</summary>
public sealed class SwitchedMoverTest : IDisposable
{
    readonly RunningGame run = new(options => options.SampleWorld = static () =>
    {
        var world = SmallIsland.Create();
        int enabler = world.Create(WorldObjectType.ModelToggle, world.Root.Id, new(0, 20, 0)).Id;
        // Without inputs, this gate outputs no signal.
        world.AddLink(world.Create(WorldObjectType.And, world.Root.Id, new(0, 22, 0)).Id, enabler);
        var rotator = StandardItems.Of(QBWorldObjectDocumentationType.HorizontalRotator).Build(world);
        world.AddObjectLink(enabler, world.PartOf(rotator, "movable").Id);
        return world;
    });

    readonly QBRotator rotator;

    public SwitchedMoverTest()
    {
        run.Join();
        rotator = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBRotator>().Single();
        run.Frames(20);
    }

    public void Dispose() => run.Dispose();

    /// <summary>Movers are shown as a copy, which doesn't exist yet when an older enabler hides the model.</summary>
    [Fact]
    public void Rotator_OlderEnablerIsOff_IsInvisibleForJoiningPlayer()
    {
        var shown = rotator.SceneObject.Get<MovableVisualization>()!;
        shown.ChangeLOD(visible: true);
        Assert.False(shown.Visible);
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>Other players who stood there used to move with it.</summary>
    [Fact]
    public void HiddenRotator_PlayerStandsAtSamePlace_DoesNotCarryThem()
    {
        var model = rotator.CubeModel!;
        var bounds = model.GetWorldBounds();
        var feet = bounds.Center with { Y = bounds.Max.Y };
        Assert.Null(rotator.GetRide(feet, QBNetworkGame.ServerTimeInMilliSeconds, null));
        model.ObjectLinkChanged(visible: true);
        Assert.NotNull(rotator.GetRide(feet, QBNetworkGame.ServerTimeInMilliSeconds, null));
    }
}
