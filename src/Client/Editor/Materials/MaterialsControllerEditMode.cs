using Pavuro.Client.Editor;
using Pavuro.Client.UI;

namespace Pavuro.Client.Editor;

/// <summary>Has other tools while a single model is built.</summary>
public sealed class MaterialsControllerEditMode : MaterialsController, IHandleCubeModelEdit
{
    DesktopCubeModelingController? modelTools;
    Action? closeCallback;

    public required DesktopCubeModelingController ModelToolsTemplate { get; set; }

    public override void OnMaterialChanged(byte materialId)
    {
        base.OnMaterialChanged(materialId);
        modelTools.OrNone()?.SetMaterial(materialId);
    }

    public void Open(Action closeCallback)
    {
        this.closeCallback = closeCallback;
        FindAbove<IUIStack>()!.PopGroups(UIGroupFlags.SceneObjectUI | UIGroupFlags.SceneObjectUISubMenu);
        Tools.OrNone()?.IsShown = false;
        // A slip of the finger would tear him out of his model.
        FindAbove<IShortcutKeyRegister>()?.RegisterShortcutKey(PavuroControls.TogglePlayInEditor, KeyState.Down, static () => { });
        modelTools = Show(ModelToolsTemplate, UIGroupFlags.Default, OnModelToolsPopped);
    }

    public void Close() => closeCallback?.Invoke();

    public void PutAway() => FindAbove<IUIStack>()?.Close(modelTools.OrNone()?.Object);

    void OnModelToolsPopped()
    {
        modelTools = null;
        FindAbove<IShortcutKeyUnRegister>()?.UnRegisterShortcutKey(PavuroControls.TogglePlayInEditor, KeyState.Down);
        closeCallback?.Invoke();
        closeCallback = null;
        Tools.OrNone()?.IsShown = true;
    }
}

/// <summary>Shows the tools for a single model.</summary>
public interface IHandleCubeModelEdit
{
    /// <param name="closeCallback">The builder wants to leave the model.</param>
    void Open(Action closeCallback);

    /// <summary>He wants to.</summary>
    void Close();

    /// <summary>He has left it.</summary>
    void PutAway();
}
