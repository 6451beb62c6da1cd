using System.Numerics;
using Pavuro.Client.Editor;
using Pavuro.Client.Goals;
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Editor;

/// <summary>If the world already has an unmodified object of the same item, the editor copies that, because its cubes are loaded.</summary>
public sealed class PlacedItemsTest : IDisposable
{
    readonly RunningGame run = new();

    public PlacedItemsTest()
    {
        var builder = run.Server.Profiles.FindOrCreate("One").Value;
        foreach (var item in StandardItems.All)
            if (!item.IsFree)
                run.Server.Get<PurchaseStore>().Add(builder, QBProductType.Item, $"{item.Id}", gold: 0);
        run.Join("One", QBGameMode.Edit);
        run.Frames(5);
    }

    static EditorStateMachine Editor => ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditModeStateMachine!;

    public void Dispose() => run.Dispose();

    [Fact]
    public void Item_PlacedAgain_HasDefaultSettings()
    {
        foreach (var (item, setting, value) in ((QBWorldObjectDocumentationType, string, object)[])
        [
            (QBWorldObjectDocumentationType.Oculus, "Speed", 40f), (QBWorldObjectDocumentationType.AvatarClass, "team", 1),
            (QBWorldObjectDocumentationType.HorizontalRotator, "AngularSpeed", 4f),
        ])
        {
            var (first, second) = (Place(item), Place(item));
            Assert.Equal(ModelOf(first), ModelOf(second));
            object usual = ValueOf(first);
            foreach (var wo in (QBWorldObjectClient[])[first, second])
                QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(wo.Id,
                    wo.Data!.ContainsKey(setting) ? setting : $"BlueprintData\\{setting}", value);
            run.Until(() => value.Equals(ValueOf(first)) && value.Equals(ValueOf(second)));
            Assert.Equal((item, usual), (item, ValueOf(Place(item))));

            object ValueOf(QBWorldObjectClient wo) => wo.Data!.GetValueOrDefault(setting) ?? Blueprints.Settings(wo.Data)![setting]!;
        }
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>They can't be copied, because they consist of two objects that belong together.</summary>
    [Fact]
    public void ItemAndTarget_PlacedAgain_AreNextToEachOther()
    {
        var first = (CollectTheItem)Place(QBWorldObjectDocumentationType.CollectTheItem);
        first.DropOff!.Position = new(0, 0, -50);
        var second = (CollectTheItem)Place(QBWorldObjectDocumentationType.CollectTheItem);
        Assert.Equal(new Vector3(0, 0, -4), second.DropOff!.Position);
    }

    /// <summary>The builder was told that it can't be placed.</summary>
    [Fact]
    public void Item_PlacedRightAfterSameOneWasDeleted_FollowsPointer()
    {
        const QBWorldObjectDocumentationType Item = QBWorldObjectDocumentationType.HorizontalRotator;
        var first = Place(Item);
        ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).DeleteWoid(first.Id);
        Assert.NotEqual(first.Id, Place(Item).Id);
    }

    QBWorldObjectClient Place(QBWorldObjectDocumentationType item)
    {
        ((Component)QBGameControllerBase.EditModeUI!).Get<IAddItemFromInventory>()!.OnAddItemFromInventory(
            QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!.FindItem(StandardItems.Of(item).Id)!);
        run.Until(() => Editor.CurEvent is not (EditorEvent.ESWaitForClone or EditorEvent.ESWaitForSelect));
        var placed = Editor.SingleSelectedWO;
        Editor.Event = EditorEvent.ESTerrainEdit;
        run.Settle();
        Assert.True(placed is not null, $"{item} can't be placed.");
        return placed;
    }

    /// <summary>The id of the first cube model in an object.</summary>
    static int ModelOf(QBWorldObjectClient wo)
    {
        var models = new List<int>();
        wo.TraverseRecursiveTail(part =>
        {
            if (part is QBCubeModelBase model)
                models.Add(model.Pid);
        });
        return models[0];
    }
}
