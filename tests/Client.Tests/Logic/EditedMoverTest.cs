/*
 * Checks that a rotator's displayed meshes are those of its own cube model before and after an
 * edit, while a copy of it stays unchanged. The sample world holds a rotator and its clone, which
 * gives the two that the test expects. The edit comes either from this client or from a second one
 * through the server, and AssertShown then compares both rotators.
 */
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.World;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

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
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void CopiedRotator_Edited_ShowsItsOwnCubes(bool byOtherBuilder)
    {
        run.Join(mode: QBGameMode.Edit);
        var rotators = QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBRotator>().ToArray();
        Assert.Equal(2, rotators.Length);
        var edited = rotators[1].CubeModel!;
        AssertShown();
        var (cell, cube) = (new IntVector(0, 5, 0), new CubeCell(21));
        if (byOtherBuilder)
        {
            using var other = SimulatedClient.Join(run.Server, "Two", QBGameMode.Edit);
            // The copy needs a prototype of its own before the cube is added. Its Id is read from
            // the server afterwards, because the update must address this one and not the shared
            // one.
            other.Ask(new RequestWoUniquePrototype(null, edited.Id));
            int own = run.AskServer(world => world.PrototypeOf(world.Find(edited.Id)!)!.Id);
            other.Send(new UpdatePrototype(own, new CubeDelta(CubeAction.Added, cell, cube).ToBytes()));
            run.Until(() => edited.ContainsCube(cell));
        }
        else
        {
            edited.AddCube(cell, new(cube));
            // Checked once before HandleDelta and again after settling, so the local edit has to
            // show immediately.
            AssertShown();
            edited.HandleDelta();
            run.Settle();
        }
        Assert.False(rotators[0].CubeModel!.ContainsCube(cell));
        AssertShown();

        void AssertShown()
        {
            run.Frames(5);
            foreach (var rotator in rotators)
            {
                // Switches the moving copy to visible, so that the comparison doesn't depend on
                // the camera's distance.
                rotator.SceneObject.Get<MovableVisualization>()!.ChangeLOD(visible: true);
                Assert.Equal(rotator.CubeModel!.MeshFilters.Select(filter => filter.Mesh), rotator.MeshesInView.Select(filter => filter.Mesh));
            }
        }
    }
}
