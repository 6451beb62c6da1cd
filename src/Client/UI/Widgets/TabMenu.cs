namespace Pavuro.Client.UI;

/// <summary>Found above a tab: shows what it stands for.</summary>
public interface ITabSelected
{
    void TabSelected(int tab);
}

/// <summary>A row of tabs, one for each category.</summary>
public abstract class TabMenuBase : Component
{
    public abstract void AddTabMenuButton(int categoryIndex, string categoryName);

    /// <param name="currentPage">From 1 on.</param>
    public abstract void SelectTab(int tab, int currentPage, int pageCount);
}

public sealed class TabMenu : TabMenuBase
{
    readonly Dictionary<int, TabMenuButtonBase> buttons = [];

    // The template names these.

    /// <summary>Counts the pages, where there are several.</summary>
    public Text? Pages { get; set; }

    /// <summary>With a <see cref="TabMenuButtonBase"/>.</summary>
    public required SceneObject TabTemplate { get; set; }

    public override void AddTabMenuButton(int categoryIndex, string categoryName)
    {
        var button = TabTemplate.Copy(Object).Get<TabMenuButtonBase>()!;
        button.Initialize(categoryIndex, categoryName);
        buttons.Add(categoryIndex, button);
    }

    public override void SelectTab(int tab, int currentPage, int pageCount)
    {
        Pages.OrNone()?.Value = pageCount > 1 ? $"{currentPage}/{pageCount}" : "";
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

/// <summary>A chosen tab looks like a pressed button, the others like those that can't be pressed.</summary>
public sealed class TabMenuButton : TabMenuButtonBase
{
    public required Text ButtonText { get; set; }

    public required Button Button { get; set; }

    /// <summary>To be seen on the chosen one only.</summary>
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
