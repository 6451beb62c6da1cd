using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Goals;
using Pavuro.Client.Items;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.Vehicles;
using Pavuro.Client.World;
using Pavuro.Model;
using Pavuro.Server;
using Pavuro.Server.Tests;

namespace Pavuro.Client.Tests.Goals;

public sealed class DeliveryTest : IDisposable
{
    readonly RunningGame run = new(static options => options.SampleWorld = TestArenas.All["pitch-crown"]);

    public void Dispose() => run.Dispose();

    /// <summary>Players who joined later saw the crown at its old position, but couldn't take it.</summary>
    [Fact]
    public void Item_DeliveredForGoodBeforePlayerJoins_IsHidden()
    {
        using var carrier = SimulatedClient.Join(run.Server, "Two");
        Touch(WorldObjectType.CollectTheItemCollectableInstance, new(-8, 7, 12));
        Touch(WorldObjectType.CollectTheItemDropOff, new(8, 6, 12));

        run.Join();
        var crown = QBGameControllerBase.WOCM.GetWorldObjectsByType(WorldObjectType.CollectTheItemCollectableInstance).Single();
        Assert.False(((CollectTheItemObject)crown.Component!).VisualObject.ActiveSelf);
        Assert.Empty(run.TakeErrors());

        void Touch(WorldObjectType type, Vector3 place)
        {
            carrier.Stand(place);
            carrier.Send(new EnterTriggerBox([carrier.World.WorldObjects.Values.Single(thing => thing.WorldObjectType == type).Id,
                carrier.AvatarId]));
            carrier.Settle();
        }
    }

    /// <summary>The target ignored what drivers carried in their hands.</summary>
    [Fact]
    public void Item_CarriedIntoVehicle_CanBeDelivered()
    {
        run.Join();
        run.Until(() => QBGameControllerBase.IsInitialized);
        QBGameControllerBase.PlayModeUI!.InLobbyState = false;
        var (avatar, registry) = (QBGameControllerBase.LocalPlayer.PlayAvatar!, QBGameControllerBase.WOCM);
        var place = (CollectTheItemDropOff)registry.GetWorldObjectsByType(WorldObjectType.CollectTheItemDropOff).Single();
        avatar.SetTransform(
            registry.GetWorldObjectsByType(WorldObjectType.CollectTheItemCollectableInstance).Single().WorldPosition, Quaternion.Identity);
        run.Until(() => avatar.SceneObject.Get<AvatarPickupOwner>()!.CurrentItem is PickupItemCollectTheItem);

        var garage = (QBWorldObjectSpawnerVehicle)registry.GetWorldObjectsByType(WorldObjectType.WorldObjectSpawnerVehicle)
            .First(garage => registry.GetWorldObjectClient(((QBWorldObjectSpawner)garage).SpawnWorldObjectID) is QBHoverCraft);
        avatar.SetTransform(garage.WorldPosition + Vector3.UnitY, Quaternion.Identity);
        run.Until(avatar.SceneObject.Get<UseInteractorHandler>()!.Use);
        run.Until(() => avatar.IsSeated);
        avatar.Group!.WorldPosition = place.WorldPosition + Vector3.UnitY;
        run.Until(() => place.IsUsedUp, seconds: 10);
        Assert.Empty(run.TakeErrors());
    }
}
