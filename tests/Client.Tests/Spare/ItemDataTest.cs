/*
 * Opens a copy of the player inventory window in a running edit-mode game and fills it through an
 * ItemDataController with its own item template. One test swaps slots, turns pages and picks a
 * tab, then reads the labels of the items on show through Shown. Frames must run after each change
 * before the labels are read.
 */
using Pavuro.Client.Inventory;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Spare;

namespace Pavuro.Client.Tests.Spare;

public sealed class ItemDataTest : IDisposable
{
    readonly RunningGame run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void SampleItems_SwappedAndPageTurned_StayInNewSlots()
    {
        // Joining in edit mode comes first, because the window template is taken from the edit
        // mode UI.
        run.Join("One", QBGameMode.Edit);
        var screens = (Component)QBGameControllerBase.EditModeUI!;
        var window = screens.Get<PlayerInventoryController>()!.WindowTemplate.Object.Copy(screens.Object).Get<InventoryController>()!;
        var template = new Box("Thing");
        var label = new Label("Name") { Text = "" };
        template.Children.Add(label);
        var item = template.Add(new TestItem
            { Label = label, DragHandler = template.Add(new InventoryItemDragHandler { Group = template.Add(new CanvasGroup()) }) });
        window.Object.Add(new ItemDataController { Inventory = window, ItemTemplate = item });
        run.Frames(2);
        Assert.Equal("1 4", Shown());
        Assert.True(window.SlotChanged(1, 4));
        Assert.True(window.SlotChanged(1, 0));
        Assert.False(window.SlotChanged(5, 2));
        // Turning back from the first page wraps round to the last one, which holds only item 19.
        window.PageTurned(-1);
        run.Frames(1);
        Assert.Equal("19", Shown());
        window.PageTurned(1);
        run.Frames(1);
        Assert.Equal("4 1", Shown());
        window.TabSelected(2);
        run.Frames(1);
        Assert.Equal("2 5", Shown());
        Assert.Empty(run.TakeErrors());

        // Takes the second word of a label without its trailing dot, so a label such as "Thing 4."
        // yields "4". A label of one word would throw.
        string Shown() => string.Join(' ', window.GetComponentsOfSlotsWithType<TestItem>()
            .Select(shown => shown.Label.Value.Split(' ')[1].TrimEnd('.')));
    }
}
