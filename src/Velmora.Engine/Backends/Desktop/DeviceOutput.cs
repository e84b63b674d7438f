using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;
using Velmora.Engine.Platform;
using Velmora.Engine.Sound;

namespace Velmora.Engine.Backends.Desktop;

/// <summary>
/// Plays the mixer's sound on the machine's sound device. The device asks for it on a thread of its own; while it does
/// not, because it was unplugged or its server died, the game plays on silently.
/// </summary>
internal sealed unsafe class DeviceOutput : IAudioOutput
{
    /// <summary>A device that asks for nothing this many seconds long is gone.</summary>
    private const double LongestPause = 3;

    private static readonly TimeSpan LongestGoodbye = TimeSpan.FromSeconds(1);

    // The library's callback carries no state, and there is one device.
    private static DeviceOutput? current;

    private static Task? opening;

    private readonly Mixer mixer;
    private readonly AudioStream stream;
    private readonly Thread decoding;
    private readonly ManualResetEventSlim isClosing = new();
    private readonly SilentOutput substitute;
    private volatile int requests;
    private int requestsBefore;
    private double pause;
    private volatile bool isGone;

    private DeviceOutput(Mixer mixer)
    {
        this.mixer = mixer;
        substitute = new SilentOutput(mixer);
        stream = Raylib.LoadAudioStream((uint)mixer.SampleRate, 8 * sizeof(float), 2);
        decoding = new Thread(DecodeAhead) { IsBackground = true, Name = "Sound decoding", Priority = ThreadPriority.AboveNormal };
        decoding.Start();

        current = this;
        Raylib.SetAudioStreamCallback(stream, &OnRequest);
        Raylib.PlayAudioStream(stream);
    }

    /// <summary>Begins to open the device on another thread, since sound servers take their time.</summary>
    public static void OpenAhead() => opening ??= Task.Run(Raylib.InitAudioDevice);

    /// <summary>Opens the device, or silence when there is none.</summary>
    public static IAudioOutput Open(Mixer mixer)
    {
        OpenAhead();
        opening!.Wait();
        opening = null;
        if (Raylib.IsAudioDeviceReady())
            return new DeviceOutput(mixer);

        Log.Warning("There is no sound device; the game plays silently.");
        return new SilentOutput(mixer);
    }

    public void Advance(double seconds)
    {
        // A frame has passed since the device was found gone, so no late request is still being served.
        if (isGone)
            substitute.Advance(seconds);

        pause = requests == requestsBefore ? pause + seconds : 0;
        requestsBefore = requests;
        if (isGone == pause > LongestPause)
            return;

        isGone = !isGone;
        Log.Warning(isGone ? "The sound device is gone; the game plays on silently." : "The sound device is back.");
    }

    public void Dispose()
    {
        current = null;
        isClosing.Set();

        // Neither a file that takes long to decode nor a sound server that has died may keep the game from ending.
        decoding.Join(LongestGoodbye);
        Task.Run(CloseDevice).Wait(LongestGoodbye);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnRequest(void* samples, uint frameCount)
    {
        var target = new Span<float>(samples, (int)frameCount * 2);
        DeviceOutput? output = current;
        if (output is not null)
            output.requests++;

        if (output is { isGone: false })
            output.mixer.Render(target);
        else
            target.Clear();
    }

    private void DecodeAhead()
    {
        do
            mixer.FillStreams();
        while (!isClosing.Wait(10));
    }

    private void CloseDevice()
    {
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
    }
}
