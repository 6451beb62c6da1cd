using Pavuro.Client.Editor;
using Pavuro.Client.Inventory;
using Pavuro.Client.UI;
using Pavuro.Cubes;

namespace Pavuro.Client.Editor;

/// <summary>Shows the cube tools, and the window for selecting a material.</summary>
public class MaterialsController : Component, IMaterialClicked, IHandleMaterial
{
    TabState? page;
    InventoryController? window;
    byte current;

    /// <summary>Only set while the window is open.</summary>
    Action<byte>? chosen;

    /// <summary>Called with each new material.</summary>
    public event Action<byte>? MaterialChange;

    // Set by a shared function, because world builders and avatar editors use the same window.

    public InventoryController WindowTemplate { get; set; } = null!;

    public MaterialViewItem MaterialTemplate { get; set; } = null!;

    public int SlotsPerPage { get; set; } = 60;

    public DesktopCubeModelingController? ToolsTemplate { get; set; }

    protected DesktopCubeModelingController? Tools { get; private set; }

    protected CubeModelingStateMachine Machine { get; private set; } = null!;

    public void Initialize(CubeModelingStateMachine machine)
    {
        Machine = machine;
        if (ToolsTemplate.OrNull() is not null)
            Tools = Show(ToolsTemplate!, UIGroupFlags.MainUI, null);
    }

    public virtual void OnMaterialChanged(byte materialId)
    {
        Tools.OrNull()?.SetMaterial(materialId);
        MaterialChange?.Invoke(materialId);
    }

    public void ShowMaterialInventory() => Choose(Machine.CurrentMaterialId, BuildWith);

    /// <summary>Lets the builder select a material.</summary>
    /// <param name="chosen">Not called if the builder closes the window without a selection.</param>
    public void Choose(byte current, Action<byte> chosen)
    {
        if (window != null)
            return;
        (this.current, this.chosen) = (current, chosen);
        window = WindowTemplate.Object.Copy().Get<InventoryController>()!;
        window.OnPageTurned = direction =>
        {
            page!.UpdatePage(direction);
            UpdateContent();
        };
        window.Initialize(SlotsPerPage);
        page ??= new("", SlotsPerPage);
        page.SlotCount = QBMaterialRepository.Current.MaterialCount;
        var stack = FindAbove<IUIStack>()!;
        stack.PopGroups(UIGroupFlags.InventoryUI | UIGroupFlags.InventoryUISubMenu);
        stack.Push(window.Object, UIPushOption.Blocking, () =>
        {
            window = null;
            this.chosen = null;
        }, UIGroupFlags.InventoryUI);
        UpdateContent();
    }

    public void OnMaterialClicked(byte materialId)
    {
        var use = chosen ?? BuildWith;
        FindAbove<IUIStack>()?.Close(window.OrNull()?.Object);
        use(materialId);
    }

    protected DesktopCubeModelingController Show(DesktopCubeModelingController template, UIGroupFlags group, Action? onPop)
    {
        var tools = template.Object.Copy(Object).Get<DesktopCubeModelingController>()!;
        tools.Initialize(Machine);
        FindAbove<IUIStack>()!.Push(tools.Object, UIPushOption.None, onPop, group);
        tools.SetMaterial(Machine.CurrentMaterialId);
        return tools;
    }

    void BuildWith(byte material) => Machine.CurrentMaterialId = material;

    void UpdateContent()
    {
        window!.Open(0, page!);
        for (int id = 0; id < page!.SlotCount; id++)
        {
            if (!page.SlotIndexIsInRange(id))
                continue;
            var item = MaterialTemplate.Object.Copy().Get<MaterialViewItem>()!;
            window.AddObject(item.Object, page.IndexOnPage(id));
            item.Initialize((byte)id, id == current);
        }
    }
}

/// <summary>Implemented above the materials in the hierarchy: handles the clicked material.</summary>
public interface IMaterialClicked
{
    void OnMaterialClicked(byte materialId);
}

/// <summary>Implemented above the tools in the hierarchy: handles the current material and shows the others.</summary>
public interface IHandleMaterial
{
    void OnMaterialChanged(byte materialId);

    void ShowMaterialInventory();
}
