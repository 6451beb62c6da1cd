using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.World;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Logic;

/// <summary>Movers are shown as a copy, which must look like the cube model after each edit.</summary>
public sealed class EditedMoverTest : IDisposable
{
    readonly RunningGame run = new(options => options.SampleWorld = static () =>
    {
        var world = SmallIsland.Create();
        world.Clone(StandardItems.Of(QBWorldObjectDocumentationType.HorizontalRotator).Build(world), owner: 0, previewOwner: 0,
            toRootGroup: false);
        return world;
    });

    public void Dispose() => run.Dispose();

    /// <summary>Copies share their cubes until one of them is edited.</summary>
    [Fact]
    public void CopiedRotator_Edited_ShowsItsOwnCubes()
    {
        run.Join(mode: QBGameMode.Edit);
        var rotators = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBRotator>().ToArray();
        Assert.Equal(2, rotators.Length);
        var edited = rotators[1].CubeModel!;
        AssertShown();
        edited.AddCube(new(0, 5, 0), new(new CubeCell(21)));
        AssertShown();
        edited.HandleDelta();
        run.Settle();
        AssertShown();

        void AssertShown()
        {
            run.Frames(5);
            foreach (var rotator in rotators)
            {
                rotator.SceneObject.Get<MovableVisualization>()!.ChangeLOD(visible: true);
                Assert.Equal(rotator.CubeModel!.MeshFilters.Select(filter => filter.Mesh), rotator.MeshesInView.Select(filter => filter.Mesh));
            }
        }
    }
}
