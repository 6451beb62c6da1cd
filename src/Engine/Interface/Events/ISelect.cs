namespace Pavuro.Engine;

/// <summary>Told when the object becomes <see cref="Interface.Selected"/>.</summary>
public interface ISelect
{
    void OnSelect();
}
