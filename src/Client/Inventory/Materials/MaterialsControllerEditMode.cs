using Pavuro.Client.Editor;
using Pavuro.Client.UI;
using Pavuro.Cubes;

namespace Pavuro.Client.Inventory;

/// <summary>The builder's tools for cubes and the material that they use. So far it goes from one to the next; the choice among all is being built here.</summary>
public sealed class MaterialsControllerEditMode : Component, IMaterialClicked, IHandleMaterial, IHandleCubeModelEdit
{
    CubeModelingStateMachine machine = null!;
    DesktopCubeModelingController? terrainTools, modelTools;
    Action? closeCallback;

    /// <summary>Told with each new material.</summary>
    public event Action<byte>? MaterialChange;

    // The scene names these.

    public DesktopCubeModelingController? TerrainToolsTemplate { get; set; }

    /// <summary>While a single model is built.</summary>
    public DesktopCubeModelingController? ModelToolsTemplate { get; set; }

    public void Initialize(CubeModelingStateMachine machine)
    {
        this.machine = machine;
        terrainTools = Show(TerrainToolsTemplate!, UIGroupFlags.MainUI, null);
    }

    public void OnMaterialChanged(byte materialId)
    {
        terrainTools.OrNone()?.SetMaterial(materialId);
        modelTools.OrNone()?.SetMaterial(materialId);
        MaterialChange?.Invoke(materialId);
    }

    public void ShowMaterialInventory()
    {
        var materials = QBMaterialRepository.Current;
        int next = machine.CurrentMaterialId;
        do
            next = (next + 1) % materials.MaterialCount;
        while (materials.GetMaterial((byte)next) is not { IsUnlocked: true, IsAvailable: true });
        OnMaterialClicked((byte)next);
    }

    public void OnMaterialClicked(byte materialId)
    {
        machine.CurrentMaterialId = materialId;
        FindAbove<IUIStack>()?.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu);
    }

    public void Open(Action closeCallback)
    {
        this.closeCallback = closeCallback;
        FindAbove<IUIStack>()!.PopGroups(UIGroupFlags.SceneObjectUI | UIGroupFlags.SceneObjectUISubMenu);
        terrainTools!.IsShown = false;
        modelTools = Show(ModelToolsTemplate!, UIGroupFlags.Default, OnModelToolsPopped);
    }

    public void Close() => closeCallback?.Invoke();

    DesktopCubeModelingController Show(DesktopCubeModelingController template, UIGroupFlags group, Action? onPop)
    {
        var tools = template.Object.Copy(Object).Get<DesktopCubeModelingController>()!;
        tools.Initialize(machine);
        FindAbove<IUIStack>()!.Push(tools.Object, UIPushOption.None, onPop, group);
        tools.SetMaterial(machine.CurrentMaterialId);
        return tools;
    }

    void OnModelToolsPopped()
    {
        modelTools = null;
        closeCallback?.Invoke();
        closeCallback = null;
        terrainTools.OrNone()?.IsShown = true;
    }
}

/// <summary>Found above the materials: takes the one that was clicked.</summary>
public interface IMaterialClicked
{
    void OnMaterialClicked(byte materialId);
}

/// <summary>Found above the tools: hears which material they use, and offers others.</summary>
public interface IHandleMaterial
{
    void OnMaterialChanged(byte materialId);

    void ShowMaterialInventory();
}

/// <summary>Shows the tools for a single model.</summary>
public interface IHandleCubeModelEdit
{
    /// <param name="closeCallback">The builder closes them.</param>
    void Open(Action closeCallback);

    void Close();
}
