namespace Pavuro.Client.UI;

/// <summary>Found above a tab: shows its content.</summary>
public interface ITabSelected
{
    void TabSelected(int tab);
}

/// <summary>A row of tabs, one for each category.</summary>
public abstract class TabMenuBase : Component
{
    public abstract void AddTabMenuButton(int categoryIndex, string categoryName);

    /// <param name="currentPage">Starts at 1.</param>
    public abstract void SelectTab(int tab, int currentPage, int pageCount);
}

public sealed class TabMenu : TabMenuBase
{
    readonly Dictionary<int, TabMenuButtonBase> buttons = [];

    // Set by the template.

    /// <summary>Shows the page number if there are several pages.</summary>
    public Text? Pages { get; set; }

    /// <summary>Has a <see cref="TabMenuButtonBase"/>.</summary>
    public required SceneObject TabTemplate { get; set; }

    public override void AddTabMenuButton(int categoryIndex, string categoryName)
    {
        var button = TabTemplate.Copy(Object).Get<TabMenuButtonBase>()!;
        button.Initialize(categoryIndex, categoryName);
        buttons.Add(categoryIndex, button);
    }

    public override void SelectTab(int tab, int currentPage, int pageCount)
    {
        Pages.OrNull()?.Value = pageCount > 1 ? $"{currentPage}/{pageCount}" : "";
        foreach (var button in buttons.Values)
            button.SetAsDeselected();
        buttons[tab].SetAsSelected();
    }
}

public abstract class TabMenuButtonBase : Component
{
    public abstract void Initialize(int tab, string name);

    public abstract void SetAsDeselected();

    public abstract void SetAsSelected();
}

/// <summary>The selected tab looks like a pressed button, the others like disabled ones.</summary>
public sealed class TabMenuButton : TabMenuButtonBase
{
    public required Text ButtonText { get; set; }

    public required Button Button { get; set; }

    /// <summary>Visible only on the selected tab.</summary>
    public required SceneObject Mark { get; set; }

    public override void Initialize(int tab, string name)
    {
        ButtonText.Value = name;
        Button.Clicked += () => FindAbove<ITabSelected>()?.TabSelected(tab);
    }

    public override void SetAsDeselected() => Show(Button.Colors.Disabled, isChosen: false);

    public override void SetAsSelected() => Show(Button.Colors.Pressed, isChosen: true);

    void Show(Color color, bool isChosen)
    {
        Button.Colors = Button.Colors with { Normal = color };
        Mark.SetActive(isChosen);
    }
}
