using System.Collections.Concurrent;
using System.Diagnostics;

namespace Pavuro.Stage;

/// <summary>Clients that wait for their next script, by the options that they were started with.</summary>
sealed class StageClients : IDisposable
{
    readonly ConcurrentDictionary<string, ConcurrentBag<StageClient>> waiting = new();

    internal StageClient Take(List<string> options) =>
        Waiting(options).TryTake(out var client) ? client : new(options, playsOn: true);

    internal void Return(List<string> options, StageClient client) => Waiting(options).Add(client);

    /// <exception cref="InvalidOperationException">One of them didn't end as it should.</exception>
    public void Dispose()
    {
        StageClient[] clients = [.. waiting.Values.SelectMany(alike => alike)];
        waiting.Clear();
        int[] codes = Task.WhenAll(clients.Select(client => client.End())).GetAwaiter().GetResult();
        if (codes.Any(code => code != 0))
            throw new InvalidOperationException($"Clients ended with the exit codes {string.Join(", ", codes)}.");
    }

    ConcurrentBag<StageClient> Waiting(List<string> options) => waiting.GetOrAdd(string.Join(' ', options), _ => []);
}

/// <summary>A client process that plays scripts, one or several.</summary>
sealed class StageClient
{
    readonly List<string> options;
    readonly bool playsOn;
    Process? process;
    Task<int>? ended;
    TaskCompletionSource? ready;
    Action<string> tell = _ => { }, complain = _ => { };
    int openStreams;

    /// <param name="playsOn">It stays when a script is over, for the next.</param>
    internal StageClient(List<string> options, bool playsOn) => (this.options, this.playsOn) = (options, playsOn);

    /// <summary>It would play another one.</summary>
    internal bool IsReady => playsOn && !process!.HasExited;

    /// <summary>Until the script is over; 0 when all went well.</summary>
    internal async Task<int> Play(StageTurn turn, Action<string> tell, Action<string> complain)
    {
        (this.tell, this.complain) = (tell, complain);
        (ready, openStreams) = (new(TaskCreationOptions.RunContinuationsAsynchronously), 2);
        if (process is null)
            ended = Start(turn);
        else
            turn.Write(process.StandardInput);
        return await Task.WhenAny(ready.Task, ended!) == ended ? await ended : 0;
    }

    internal void Kill() => process?.Kill();

    /// <summary>There is no other script; 0 when it ends well.</summary>
    internal Task<int> End()
    {
        process!.StandardInput.Close();
        return ended!;
    }

    async Task<int> Start(StageTurn turn)
    {
        var program = typeof(StageClient).Assembly;
        // Through "dotnet pavuro.dll", or from another program, its file has to be named.
        bool isItself = Path.GetFileNameWithoutExtension(Environment.ProcessPath) == program.GetName().Name;
        var start = new ProcessStartInfo(isItself ? Environment.ProcessPath! : "dotnet")
            { RedirectStandardOutput = true, RedirectStandardError = true, RedirectStandardInput = playsOn };
        if (!isItself)
            start.ArgumentList.Add(Path.Combine(AppContext.BaseDirectory, program.GetName().Name + ".dll"));
        foreach (string argument in (IEnumerable<string>)[.. options, "--out", turn.Out, "--server", turn.ServerFolder,
            "--script", turn.Script])
            start.ArgumentList.Add(argument);
        if (playsOn)
            start.ArgumentList.Add("--more");
        VirtualScreen? screen = null;
        if (options.Contains(StageRunner.InWindow))
        {
            try
            {
                screen = VirtualScreen.Open();
            }
            catch (StageException missing)
            {
                complain(missing.Message);
                return 1;
            }
            (start.Environment["DISPLAY"], start.Environment["SDL_VIDEO_DRIVER"]) = (screen.Name, "x11");
        }
        using var _ = screen;
        process = Process.Start(start)!;
        process.OutputDataReceived += (_, line) => Pass(tell, line.Data);
        process.ErrorDataReceived += (_, line) => Pass(complain, line.Data);
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
        await process.WaitForExitAsync();
        return process.ExitCode;
    }

    void Pass(Action<string> listener, string? line)
    {
        if (line == StageTurn.Ready)
        {
            // Both streams have told all.
            if (Interlocked.Decrement(ref openStreams) == 0)
                ready!.SetResult();
        }
        else if (line is not null)
        {
            listener(line);
        }
    }
}
