/*
 * Gives a test stage a working SoundManager, hung on an object of its own in the active scene.
 */
using System.Reflection;
using Kestrum.Platform;

namespace Kestrum.Tests;

static class Sounds
{
    /// <summary>As the game sets it up when it starts.</summary>
    public static SoundManager AddSounds(this Stage stage, bool musicOn = true)
    {
        SceneObject at = stage.Scenes.Active.Add("sounds");
        var manager = new SoundManager();
        // The field is private and filled by reflection, before Add and Init run. Renaming it
        // breaks this at run time, not at compile time.
        typeof(SoundManager).GetField("_parent", BindingFlags.Instance | BindingFlags.NonPublic)!.SetValue(manager, at.Transform);
        at.Add(manager);
        manager.Init(isOn: true, volume: 1, musicOn, musicVolume: 1);
        return manager;
    }
}
