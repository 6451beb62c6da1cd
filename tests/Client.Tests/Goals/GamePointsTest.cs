using Pavuro.Client.Goals;
using Pavuro.Client.Tests.Session;
using Pavuro.Model;

namespace Pavuro.Client.Tests.Goals;

public sealed class GamePointsTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void GamePointChest_Disabled_IsHiddenUntilNextRound()
    {
        run.Join();
        var chest = run.Add<QBGamePointChest>(RunningGame.FreeIds, WorldObjectType.GamePointChest, data: new() { ["respawnTime"] = 1 });
        var model = chest.SceneObject.GetAllBelow<GamePointChestModelController>(includeInactive: true)[0];

        chest.Disable();
        Assert.Equal((false, false, false), (chest.IsReachable, model.ClosedMesh.ActiveSelf, model.OpenMesh.ActiveSelf));
        chest.Reset();
        Assert.Equal((true, true, false), (chest.IsReachable, model.ClosedMesh.ActiveSelf, model.OpenMesh.ActiveSelf));
        Assert.Empty(run.TakeErrors());
    }
}
