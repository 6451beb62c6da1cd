namespace Pavuro.Foundation;

/// <summary>Reads shader sources, which are stored next to the code that uses them and embedded in its assembly.</summary>
public static class ShaderText
{
    /// <param name="user">Any type in the project that contains the shader.</param>
    /// <param name="name">The file name without ".glsl".</param>
    public static string Read(Type user, string name)
    {
        using var reader = new StreamReader(user.Assembly.GetManifestResourceStream($"{name}.glsl")!);
        return reader.ReadToEnd();
    }
}
