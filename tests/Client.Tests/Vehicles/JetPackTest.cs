using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Vehicles;

public sealed class JetPackTest : IDisposable
{
    static readonly Vector3 place = new(0, 6, 4);

    readonly RunningGame run = new(static options => options.SampleWorld = static () =>
    {
        var world = SmallIsland.Create();
        StandardItems.Of(QBWorldObjectDocumentationType.SmallJetpack).Build(world).Position = place;
        world.Create(WorldObjectType.Fire, world.Root.Id, place + Vector3.UnitY / 2);
        return world;
    });

    public void Dispose() => run.Dispose();

    /// <summary>Players with a jetpack used to pass through fires unharmed.</summary>
    [Fact]
    public void Fire_TouchesJetpack_BurnsWearer()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var avatar = QBGameControllerBase.LocalPlayer.PlayAvatar!;
        avatar.SetTransform(place, Quaternion.Identity);
        run.Until(avatar.SceneObject.Get<UseInteractorHandler>()!.Use);
        run.Until(() => avatar.IsSeated);
        HashSet<PlayerKilledByType> causes = [];
        avatar.OnDamageTaken += (_, _, cause) => causes.Add(cause);
        run.Until(() => causes.Contains(PlayerKilledByType.Fire), seconds: 10);
        var pack = (QBJetPack)avatar.Group!;
        Assert.Equal(pack.DefaultHealth, pack.Health.Value);
        Assert.Empty(run.TakeErrors());
    }
}
