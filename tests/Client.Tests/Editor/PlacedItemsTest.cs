/*
 * Places items from the inventory as a builder who owns all of them, and checks copies, refusals,
 * menus, selection boxes and link markers. The constructor adds the purchases before it joins.
 * Most tests then call Place, which chooses an item, waits until the editor has received it,
 * returns to terrain editing and hands back the object. Tests that expect a refusal call Choose
 * instead, because Place fails if nothing was selected.
 */
using System.Numerics;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Goals;
using Pavuro.Client.Inventory;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.Themes;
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
        // Has to happen before joining, so that the inventory contains the items when Choose looks
        // them up.
        var builder = run.Server.Profiles.FindOrCreate("One").Value;
        foreach (var item in StandardItems.All)
            if (!item.IsFree)
                run.Server.Get<PurchaseStore>().Add(builder, QBProductType.Item, $"{item.Id}", gold: 0);
        run.Join("One", QBGameMode.Edit);
        run.Frames(5);
    }

    static EditorStateMachine Editor => ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EditModeStateMachine!;

    public void Dispose()
    {
        Input.Reset();
        run.Dispose();
    }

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
            // The same cube model in both shows that the second object was copied from the first
            // and not created anew.
            Assert.Equal(ModelOf(first), ModelOf(second));
            object usual = ValueOf(first);
            // Both are changed, so no unmodified object is left to copy. The setting is either
            // directly in the data or below BlueprintData, in which case the path is, for example,
            // BlueprintData\AngularSpeed.
            foreach (var wo in (QBWorldObjectClient[])[first, second])
                QBGameControllerBase.OperationRequests.UpdateWorldObjectDataPartial(wo.Id,
                    wo.Data!.ContainsKey(setting) ? setting : $"BlueprintData\\{setting}", value);
            // Equals on boxed values also compares their types, so a float setting needs a float
            // here, as in 40f.
            run.Until(() => value.Equals(ValueOf(first)) && value.Equals(ValueOf(second)));
            // The item is part of both tuples only so that a failure names it.
            Assert.Equal((item, usual), (item, ValueOf(Place(item))));

            // Looks in the data itself first and then in the blueprint's settings, so the same
            // call works for both kinds of items.
            object ValueOf(QBWorldObjectClient wo) => wo.Data!.GetValueOrDefault(setting) ?? Blueprints.Settings(wo.Data)![setting]!;
        }
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>They can't be copied, because they consist of two objects that belong together.</summary>
    [Fact]
    public void ItemAndTarget_PlacedAgain_AreNextToEachOther()
    {
        var first = (CollectTheItem)Place(QBWorldObjectDocumentationType.CollectTheItem);
        // Moves the target of the first item far away. Had the second been copied from it, its
        // target would be at -50, too, and not at the usual -4.
        first.DropOff!.Position = new(0, 0, -50);
        var second = (CollectTheItem)Place(QBWorldObjectDocumentationType.CollectTheItem);
        Assert.Equal(new Vector3(0, 0, -4), second.DropOff!.Position);
    }

    /// <summary>The builder was told that it can't be placed.</summary>
    [Fact]
    public void Item_PlacedRightAfterSameOneWasDeleted_FollowsPointer()
    {
        const QBWorldObjectDocumentationType Item = QBWorldObjectDocumentationType.HorizontalRotator;
        // There is no wait between the deletion and the next Place, so the editor could still
        // choose the object that is about to go as its source.
        var first = Place(Item);
        ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).DeleteWoid(first.Id);
        Assert.NotEqual(first.Id, Place(Item).Id);
    }

    /// <summary>It covered the new object, and stayed if that was canceled.</summary>
    [Fact]
    public void MenuOfObject_ItemChosenMeanwhile_Closes()
    {
        var wo = Place(QBWorldObjectDocumentationType.HorizontalRotator);
        ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).ContextMenuController.ShowContextMenu(wo, wo.WorldPivot);
        run.Frames(2);
        Assert.NotNull(Scenes.FindFirst<ContextMenu>());
        // Place ends with the new object no longer selected, so the menu must have been closed by
        // the choice and not stay behind.
        Place(QBWorldObjectDocumentationType.TimeTrigger);
        Assert.Null(Scenes.FindFirst<ContextMenu>());
    }

    /// <summary>The builder only read that it can't be placed.</summary>
    [Fact]
    public void GroupWithUniqueObject_Copied_ExplainsWhyNot()
    {
        // The round cube is the member that can exist only once, which makes the whole group
        // impossible to copy.
        QBWorldObjectClient[] members =
            [Place(QBWorldObjectDocumentationType.HorizontalRotator), Place(QBWorldObjectDocumentationType.RoundCube)];
        foreach (var wo in members)
            Editor.SelectWO(wo.Id, addToSelection: wo != members[0], showVisuals: true);
        Editor.Event = EditorEvent.ObjectSelected;
        Editor.PushState(EditorEvent.ESWaitForGroup);
        // The rotator could be a QBGroup as well, so the type is checked, too, to be sure that the
        // new group is selected.
        run.Until(() => Editor.SingleSelectedWO is QBGroup { WorldObjectType: WorldObjectType.Group });
        run.Frames(3);
        Input.FeedKey(Key.Q, true);
        run.Frames(2);
        // The editor doesn't start to wait for a copy, and the group stays selected.
        Assert.Equal(EditorEvent.ObjectSelected, Editor.CurEvent);
        Assert.Contains(Scenes.FindFirst<NotificationController>()!.Object.GetAllBelow<Text>(), text => text.Value.Contains("only one"));
    }

    /// <summary>The builder could place it, but it did nothing, and could only be deleted.</summary>
    [Fact]
    public void SkyboxCube_WorldHasTheme_ExplainsWhyItCannotBePlaced()
    {
        // Added on the client under a free id, which is enough because the refusal comes from the
        // editor.
        run.Add<ThemeWorldObject>(RunningGame.FreeIds, WorldObjectType.Theme,
            data: new() { ["identifier"] = "Candy", ["settings"] = new DataDictionary() }).Initialize();
        Choose(StandardItems.Of(QBWorldObjectDocumentationType.Skybox));
        run.Frames(3);
        Assert.Equal(EditorEvent.ESTerrainEdit, Editor.CurEvent);
        Assert.Contains(Scenes.FindFirst<NotificationController>()!.Object.GetAllBelow<Text>(), text => text.Value.Contains("theme"));

        // The counterpart: once the theme is gone, the same item can be placed, so it was refused
        // because of the theme alone.
        QBGameControllerBase.WOCM.DestroyWO(RunningGame.FreeIds);
        Place(QBWorldObjectDocumentationType.Skybox);
    }

    /// <summary>The part under the pointer had a box, too, and the object kept its own.</summary>
    [Theory]
    [InlineData(QBWorldObjectDocumentationType.Hovercraft)]
    [InlineData(QBWorldObjectDocumentationType.Oculus)]
    [InlineData(QBWorldObjectDocumentationType.AvatarClass)]
    public void SelectedItem_ClickedToDelete_HasNoBoxIfKept(QBWorldObjectDocumentationType item)
    {
        var wo = Place(item);
        // High in the air, nothing else can be between the camera and the object when it is
        // clicked.
        wo.Position = new(0, 60, 0);
        ((JetPackCamera)MainCameraManager.Instance.CurrentCamera!).FocusOnPointFromAvatarPosition(wo.WorldPivot,
            wo.WorldPivot + new Vector3(3, 3, -6));
        Editor.SelectWO(wo.Id, addToSelection: false, showVisuals: true);
        Editor.Event = EditorEvent.ObjectSelected;
        run.Frames(5);
        // Without a box at the start, its absence after canceling would prove nothing.
        Assert.NotNull(wo.SceneObject.GetBelow<SelectionBox>());
        ClickToDelete();
        Scenes.FindFirst<ConfirmationPopup>()!.Cancel();
        // Leaves time for the boxes to go. Inactive ones count as well, so a box that is merely
        // hidden fails the test.
        run.Frames(100);
        Assert.Empty(wo.SceneObject.GetAllBelow<SelectionBox>(includeInactive: true));

        ClickToDelete();
        Scenes.FindFirst<ConfirmationPopup>()!.Ok();
        run.Until(() => !QBGameControllerBase.WOCM.Contains(wo.Id));

        // Starts deleting anew at each call, points at the object's pivot, and allows some frames
        // for the object under the pointer to be found before the click.
        void ClickToDelete()
        {
            ((Component)QBGameControllerBase.EditModeUI!).Get<DeleteWoidController>()!.Initialize();
            var pixel = MainCameraManager.Instance.MainCamera.WorldToScreen(wo.WorldPivot);
            Input.FeedPointer(new(pixel.X, pixel.Y));
            run.Frames(5);
            foreach (bool isDown in (bool[])[true, false])
            {
                Input.FeedKey(Key.MouseLeft, isDown);
                run.Frames(1);
            }
        }
    }

    /// <summary>One marker was in the air, at the invisible body of the oculus. Towers had none if their foot was out of view.</summary>
    [Theory]
    [InlineData("Oculus", false)]
    [InlineData("Watchtower", true)]
    public void LinkOfModelHider_ModelInView_IsMarkedIfVisible(string name, bool isMarked)
    {
        var (hider, wo) = (Place(QBWorldObjectDocumentationType.ModelToggle), Place(StandardItems.All.First(item => item.Name == name)));
        hider.Position = wo.Position = new(0, 60, 0);
        QBCubeModelInstance? model = null;
        // Keeps the first cube model in the tree. Other parts give null and so leave the variable
        // as it is.
        wo.TraverseRecursiveTail(part => model ??= part as QBCubeModelInstance);
        // The camera looks at the point where a link to this model would end, from 4 units away,
        // so the model is in view even if the foot of a tower isn't.
        var middle = ObjectLinkObjectScript.EndAt(model!);
        MainCameraManager.Instance.CancelTransitionCam();
        ((JetPackCamera)MainCameraManager.Instance.CurrentCamera!).FocusOnPointFromAvatarPosition(middle, middle - 4 * Vector3.UnitZ);
        // Moves the pointer into the corner, away from the model in the middle of the view.
        Input.FeedPointer(default);
        run.Frames(5);
        var targets = new LinkTargets(new(hider, SelectedConnector.Object), Editor.Selection);
        targets.Update();
        // Bounds without any size mean that no marker was drawn.
        Assert.Equal(isMarked, Scenes.FindFirst<WorldMarkers>()!.Bounds.Size != Vector3.Zero);
        targets.End();
    }

    QBWorldObjectClient Place(QBWorldObjectDocumentationType item) => Place(StandardItems.Of(item));

    /// <summary>
    /// Returns the object after it has left the pointer and the server has caught up, so the next
    /// call finds a quiet editor.
    /// </summary>
    QBWorldObjectClient Place(StandardItem item)
    {
        Choose(item);
        // An item is either copied from an object in the world or requested from the server, and
        // each way has its own waiting state.
        run.Until(() => Editor.CurEvent is not (EditorEvent.ESWaitForClone or EditorEvent.ESWaitForSelect));
        // Has to be read before the next line, which ends the selection. It is null if the item
        // was refused, and the message below then names the item.
        var placed = Editor.SingleSelectedWO;
        Editor.Event = EditorEvent.ESTerrainEdit;
        run.Settle();
        Assert.True(placed is not null, $"{item.Name} can't be placed.");
        return placed;
    }

    static void Choose(StandardItem item) =>
        ((Component)QBGameControllerBase.EditModeUI!).Get<IAddItemFromInventory>()!.OnAddItemFromInventory(
            QBGameControllerBase.EditModeUI!.PlayerInventoryRepository!.FindItem(item.Id)!);

    /// <summary>The id of the first cube model in an object.</summary>
    static int ModelOf(QBWorldObjectClient wo)
    {
        // The traversal visits the whole object, so all models are collected and the first is
        // used. An object without a cube model makes the last line throw.
        var models = new List<int>();
        wo.TraverseRecursiveTail(part =>
        {
            if (part is QBCubeModelBase model)
                models.Add(model.Pid);
        });
        return models[0];
    }
}
