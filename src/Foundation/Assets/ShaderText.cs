namespace Pavuro.Foundation;

/// <summary>The texts of shaders lie beside the code that uses them and come with its program.</summary>
public static class ShaderText
{
    /// <param name="user">Any type of the project that the text lies in.</param>
    /// <param name="name">Of the file, without ".glsl".</param>
    public static string Read(Type user, string name)
    {
        using var reader = new StreamReader(user.Assembly.GetManifestResourceStream($"{name}.glsl")!);
        return reader.ReadToEnd();
    }
}
