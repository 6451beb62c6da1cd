using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.World;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Logic;

public class SwitchedMoverTest
{
    /// <summary>Movers are shown as a copy, which doesn't exist yet when an older enabler hides the model.</summary>
    [Fact]
    public void Rotator_OlderEnablerIsOff_IsInvisibleForJoiningPlayer()
    {
        using var run = new RunningGame(options => options.SampleWorld = static () =>
        {
            var world = SmallIsland.Create();
            int enabler = world.Create(WorldObjectType.ModelToggle, world.Root.Id, new(0, 20, 0)).Id;
            // Without inputs, this gate outputs no signal.
            world.AddLink(world.Create(WorldObjectType.And, world.Root.Id, new(0, 22, 0)).Id, enabler);
            var rotator = StandardItems.Of(QBWorldObjectDocumentationType.HorizontalRotator).Build(world);
            world.AddObjectLink(enabler, world.PartOf(rotator, "movable").Id);
            return world;
        });
        run.Join();
        var shown = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBRotator>().Single().SceneObject.Get<MovableVisualization>()!;
        run.Frames(20);
        shown.ChangeLOD(visible: true);
        Assert.False(shown.Visible);
        Assert.Empty(run.TakeErrors());
    }
}
