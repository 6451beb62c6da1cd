using Pavuro.Client.Avatar;
using Pavuro.Client.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>The bar with the tools for cubes, the material, and what concerns the whole world.</summary>
public sealed class DesktopCubeModelingController : Component
{
    const int NoticeSeconds = 3, ResultSeconds = 5;

    /// <summary>The stack of windows switches the object itself.</summary>
    public bool IsShown
    {
        set => Bar.SetActive(value);
    }

    /// <summary>All that is to be seen.</summary>
    public required SceneObject Bar { get; set; }

    public required RawImage MaterialsButtonImage { get; set; }

    public CubeModelPopup? CubeModelPopupTemplate { get; set; }

    public UploadGameScreenshotHandler? ScreenshotTemplate { get; set; }

    /// <summary>What the tools are for; null before the first frame in the world.</summary>
    public CubeModelingStateMachine? Machine { get; private set; }

    /// <summary>The one that the next click uses: none while a thing hangs on the pointer or is selected.</summary>
    public CubeModelingEvent? ToolInHand => Machine is { TargetCubeModel: not null } machine ? machine.CurrentTool : null;

    public void Initialize(CubeModelingStateMachine machine) => Machine = machine;

    public void SetMaterial(byte materialId)
    {
        MaterialsButtonImage.Texture = QBMaterialRepository.Current.GetMaterial(materialId).ButtonTexture;
        TakeInHand(materialId);
    }

    /// <summary>Who takes a tool for cubes has done with the thing in his hand: his next click is the tool's.</summary>
    public void SetToolActive(CubeModelingEvent tool)
    {
        Machine?.Event = tool;
        if (FindAbove<DesktopEditModeController>()?.EditModeStateMachine is not { CurEvent: EditorEvent.ObjectSelected } editor
            || !editor.Selection.ParentGroupIsRoot)
            return;
        FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.SceneObjectUI | UIGroupFlags.SceneObjectUISubMenu);
        editor.Selection.DeSelectAll();
        editor.Event = EditorEvent.ESTerrainEdit;
    }

    public void ShowMaterials() => FindAbove<IHandleMaterial>()?.ShowMaterialInventory();

    /// <summary>Begins another model, once its size is chosen.</summary>
    public void AddCubeModel()
    {
        var popup = CubeModelPopupTemplate!.Object.Copy().Get<CubeModelPopup>()!;
        popup.Initialize(Machine!.CurrentMaterialId);
        var windows = FindAbove<IUIStack>()!;
        windows.PopGroups(UIGroupFlags.SceneObjectUI | UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu
            | UIGroupFlags.SceneObjectUISubMenu);
        windows.Push(popup.Object, UIPushOption.Blocking, null, UIGroupFlags.InventoryUI);
    }

    /// <summary>Leaves the model.</summary>
    public void Exit() => FindAbove<IHandleCubeModelEdit>()?.Close();

    public void PublishGame()
    {
        if (!IsOwner)
            NotificationController.Answer(TM._("You must be the owner in order to publish game!"),
                Assets.Texture("icons/warning"), NoticeSeconds);
        else
            FindAbove<IModalPopupCreator>()?.Create(TM._("Are you sure you wish to publish your game?"), PublishCallback,
                TM._("Publish Game?"));
    }

    public void TakeScreenshot()
    {
        if (!IsOwner)
        {
            NotificationController.Answer(TM._("You must be the owner in order to take a screenshot!"),
                Assets.Texture("icons/warning"), NoticeSeconds);
            return;
        }
        var screenshot = ScreenshotTemplate!.Object.Copy().Get<UploadGameScreenshotHandler>()!;
        FindAbove<IUIStack>()!.Push(screenshot.Object, UIPushOption.Blocking | UIPushOption.HideAll, null, UIGroupFlags.Popup);
        screenshot.TakeScreenshot();
    }

    /// <summary>Meanwhile others may have been used, as in the lesson about cubes.</summary>
    protected override void OnEnable()
    {
        if (Machine is { } machine)
            TakeInHand(machine.CurrentMaterialId);
    }

    static void TakeInHand(byte material) =>
        QBGameControllerBase.GameEventManager.AvatarCommandsBuildMode.LaserCommands.SetCurrentCubeMaterial(material);

    static bool IsOwner => QBGameControllerBase.LocalPlayer.PlanetOwnership == PlanetOwnershipType.Owner;

    /// <summary>The tools may have gone before the answer comes.</summary>
    static void PublishCallback(bool isConfirmed, ConfirmationPopup question)
    {
        question.Pop();
        if (!isConfirmed)
            return;
        var (game, popups, stack) = (QBGameControllerBase.Game, question.FindAbove<IModalPopupCreator>()!, question.FindAbove<IUIStack>()!);
        var waiting = popups.Create().Object;
        game.OnPublishedPlanet += OnFinished;
        if (QBGameControllerBase.OperationRequests.PublishPlanet(out string error))
            return;
        EndWaiting();
        popups.Create(error, TM._("Error: "));

        void OnFinished(string result)
        {
            EndWaiting();
            NotificationController.Answer(result, null, ResultSeconds);
        }

        void EndWaiting()
        {
            game.OnPublishedPlanet -= OnFinished;
            stack.Close(waiting);
        }
    }
}
